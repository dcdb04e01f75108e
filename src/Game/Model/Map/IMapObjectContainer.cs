using Cloudlift.Game.Library;
using Cloudlift.Game.Saves;

namespace Cloudlift.Game.Model;

/// What the map on screen sees: the objects of the current exploration level, by their number alone.
/// The map scene implements it over IAllMapObjectsGlobal.
public interface IAllMapObjectContainers
{
    IMapObjectContainer? this[MapItemType type] { get; }
}

public interface IMapObjectContainer
{
    MapObject GetObject(int id);
    void CheckIn(int id, uint libId);
    void DeleteObject(int id);
    bool UseObject(int id);
    Reward GetObjectReward(int id);
    StateInfo? GetObjectState(int id);
    void CheckAutoStartAction(int id);

    event Action<int>? OnDelete;
    event Action<int>? OnChanged;
    event Action<int>? OnAutoStart;
}
