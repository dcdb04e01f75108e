namespace Cloudlift.Game.Library;

/// A lesson on the board. AssetName is its script.
public sealed record M3TutorLibItem(int Id, int MissionId, string? AssetName);

/// The lessons by the mission in which they are given.
public sealed class LibM3Tutorial : DesignTable<M3TutorLibItem>
{
    static readonly M3TutorLibItem Unknown = new(0, 0, null);

    /// The mission's lesson; an empty one, whose Id is 0, when it has none.
    public new M3TutorLibItem this[int missionId] => base[missionId] ?? Unknown;

    internal void Read(DesignDocument document, string table)
    {
        Clear();
        document.EachRecord(table, json =>
        {
            var lesson = new M3TutorLibItem(json["id"].AsInt(), json["missionId"].AsInt(), json["asset"].AsNodeText());
            if (lesson.MissionId > 0)
                Add(lesson.MissionId, lesson);
        });
    }
}
