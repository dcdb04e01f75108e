using System.Collections;

namespace Cloudlift.Game.Library;

/// One run of an event. It lasts Duration hours; nobody new may join when less than MinDuration hours are left.
public sealed record LibEventInstance(int Id, int TypeId, DateTime StartDate, int Duration, int MinDuration)
{
    /// Whatever the table says: dates themselves come to an end.
    public DateTime EndDate => Duration < (DateTime.MaxValue - StartDate).TotalHours ? StartDate.AddHours(Math.Max(0, Duration)) : DateTime.MaxValue;
}

public interface ILibEventSchedule : IEnumerable<LibEventInstance>
{
    /// The instance must exist: ask Contains first.
    LibEventInstance GetInstance(int id);
    bool Contains(int id);
}

public sealed class LibEventSchedule : DesignTable<LibEventInstance>, ILibEventSchedule
{
    public LibEventInstance GetInstance(int id) => this[id] ?? throw new KeyNotFoundException($"There is no event {id} in the schedule");

    public IEnumerator<LibEventInstance> GetEnumerator() => EachItem.GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    internal void Read(DesignDocument document, string table)
    {
        const int MostHours = 100_000;
        Clear();
        document.EachRecord(table, json =>
        {
            var id = json["id"].AsInt();
            Add(id, new(id, json["typeId"].AsInt(), json["startDate"].AsDateTime(), json["duration"].AsInt(0, MostHours), json["minDuration"].AsInt(0, MostHours)));
        });
    }
}
