namespace Cloudlift.Game.Library;

/// A lesson on the map: starts at a label, in one episode or (0) in any. AssetName is its script.
/// Who already does what Learned says doesn't need it.
public sealed record TutorLibItem(int Id, Requirements? Requirements, string? Label, string? AssetName, int EpisodeId, Requirements? Learned = null);

public sealed class LibTutorial : DesignTable<TutorLibItem>
{
    static readonly TutorLibItem Unknown = new(0, null, null, null, 0);

    /// The tutorial; for an unknown id an empty one, whose Id is 0.
    public new TutorLibItem this[int id] => base[id] ?? Unknown;

    internal void Read(DesignDocument document, string table)
    {
        Clear();
        document.EachRecord(table, json =>
        {
            var id = json["id"].AsInt();
            Add(id, new(id, RequirementsReader.Read(json["requirements"]), json["label"].AsNodeText(),
                json["asset"].AsNodeText(), json["episode"].AsInt(), RequirementsReader.Read(json["learned"])));
        });
    }
}
