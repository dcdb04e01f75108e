namespace Cloudlift.Game.Library;

public enum CollectionItemType
{
    Artifact,
    Scroll,
}

public static class CollectionItemTypes
{
    /// "artifact" or "scroll".
    public static CollectionItemType Parse(string? name) => name switch
    {
        "artifact" => CollectionItemType.Artifact,
        "scroll" => CollectionItemType.Scroll,
        _ => throw new FormatException("unknown collection item type " + name),
    };
}
