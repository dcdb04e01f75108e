using Cloudlift.Game.Library;

namespace Cloudlift.Game.Model;

public interface IAllMapObjectsGlobal
{
    /// None for scenery, which has no states.
    IMapObjectGlobal? this[MapItemType type] { get; }

    /// Quest items, simple items, quest decor.
    IEnumerable<KeyValuePair<MapItemType, IMapObjectGlobal>> EachItem { get; }
}

/// For transactions only.
public interface IAllMapObjectsInternal : IAllMapObjectsGlobal
{
    IMapObjectInternal? GetMapObjectInternal(MapItemType type);
}
