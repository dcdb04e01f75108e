namespace Cloudlift.Game.Library;

public enum CollectableType
{
    Wins,
}

public enum ProgressRules
{
    /// Every win counts, and a loss costs progress.
    Winstrike,
}

/// What a timed event counts, who may join, and where its badges stand among others (a negative priority: no badge).
public sealed record LibEventType(
    int Id, CollectableType CollectableType, ProgressRules ProgressRules, int StartStepIndex, Requirements Requirements,
    int BadgeSortingPriorityExplore, int BadgeSortingPriorityRetry, int BadgeSortingPriorityStats, int PromoSortingPriorityOnStart);

public interface ILibEventTypes
{
    /// The type must exist: ask Contains first.
    LibEventType GetType(int id);
    bool Contains(int id);
}

public sealed class LibEventTypes : DesignTable<LibEventType>, ILibEventTypes
{
    public LibEventType GetType(int id) => this[id] ?? throw new KeyNotFoundException($"There is no event type {id}");

    internal void Read(DesignDocument document, string table)
    {
        Clear();
        document.EachRecord(table, json =>
        {
            var id = json["id"].AsInt();
            Add(id, new(
                id,
                ReadName<CollectableType>(json["collectableType"], "collectable type", id),
                ReadName<ProgressRules>(json["progressRules"], "progress rules", id),
                json["startStepIndex"].AsInt(),
                RequirementsReader.Read(json["requirements"]),
                json["badgeSortingPriorityExplore"].AsInt(),
                json["badgeSortingPriorityRetry"].Idle().AsInt(),
                json["badgeSortingPriorityStats"].Idle().AsInt(),
                json["promoSortingPriorityOnStart"].AsInt()));
        });
    }

    static T ReadName<T>(Json json, string what, int id) where T : struct, Enum =>
        json.IsText && Array.IndexOf(Enum.GetNames<T>(), json.AsNodeText()) is var place and >= 0
            ? Enum.GetValues<T>()[place]
            : throw new FormatException($"[EventTypesReader.Read] Cannot parse {what} \"{json}\" for event type {id}");
}
