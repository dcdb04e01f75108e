namespace Cloudlift.Game.Library;

/// One step of an event's ladder. It is reached at Cap and held down to Floor, the step below's cap.
public sealed record LibEventStep(int Id, int TypeId, int Index, int Cap, Reward? Reward, PurchaseFieldItem[]? FieldItems)
{
    public int Floor { get; internal set; }
    public bool IsLast { get; internal set; }
}

public interface ILibEventSteps
{
    /// The steps of a type from the lowest up. The type must exist: ask ContainsType first.
    IReadOnlyList<LibEventStep> GetSteps(int typeId);

    /// The step must exist: ask Contains first.
    LibEventStep GetStep(int id);
    bool Contains(int id);
    bool ContainsType(int typeId);
}

public sealed class LibEventSteps : DesignTable<LibEventStep>, ILibEventSteps
{
    readonly Dictionary<int, LibEventStep[]> stepsByType = [];

    public IReadOnlyList<LibEventStep> GetSteps(int typeId) => stepsByType.TryGetValue(typeId, out var steps)
        ? steps
        : throw new KeyNotFoundException($"There are no steps for event type {typeId}");

    public LibEventStep GetStep(int id) => this[id] ?? throw new KeyNotFoundException($"There is no event step {id}");

    public bool ContainsType(int typeId) => stepsByType.ContainsKey(typeId);

    internal void Read(DesignDocument document, string table)
    {
        Clear();
        stepsByType.Clear();
        document.EachRecord(table, json =>
        {
            var reward = json["reward"];
            var step = new LibEventStep(
                json["id"].AsInt(),
                json["typeId"].AsInt(),
                json["index"].AsInt(),
                json["cap"].AsInt(),
                reward.IsAbsent || !reward.IsAbsentOrNull ? RewardReader.Read(reward) : null,
                PurchaseFieldItem.Read(json["match3Bonus"]["fieldItems"]));
            Add(step.Id, step);
        });

        foreach (var ofType in EachItem.GroupBy(step => step.TypeId))
        {
            LibEventStep[] steps = [.. ofType.OrderBy(step => step.Index)];
            for (var place = 0; place < steps.Length; place++)
                steps[place].Floor = steps[Math.Max(place - 1, 0)].Cap;
            steps[^1].IsLast = true;
            stepsByType[ofType.Key] = steps;
        }
    }
}
