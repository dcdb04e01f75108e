namespace Cloudlift.Game.Match3;

/// A cell of the board as text can tell it.
public sealed record CellInfo(PlaceInfo PlaceInfo, List<CellInfo.Item> ItemsInfo)
{
    /// <param name="Type">the component that marks the kind, such as "RedItemComponent"</param>
    /// <param name="Layer">hits left, 0 for what has no layers</param>
    /// <param name="Hierarchy">the level in the cell's stack</param>
    public readonly record struct Item(string Type, int Layer, int Hierarchy)
    {
        public override string ToString() => $"{Type} l={Layer} h={Hierarchy}";
    }

    public bool Equals(CellInfo? other) => other != null && PlaceInfo == other.PlaceInfo && ItemsInfo.SequenceEqual(other.ItemsInfo);
    public override int GetHashCode() => HashCode.Combine(PlaceInfo, ItemsInfo.Count);
    public override string ToString() => $"{PlaceInfo} {string.Join(", ", ItemsInfo)}";
}

public readonly record struct PlaceInfo(bool IsCarpet, bool IsEmpty)
{
    public override string ToString() => $"carpet={IsCarpet}, empty={IsEmpty}";
}
