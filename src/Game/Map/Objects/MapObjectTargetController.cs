using System.Numerics;

namespace Cloudlift.Game.Map.Objects;

/// A thing on the map as what a quest points at.
public sealed class MapObjectTargetController : MapObjectComponent, ITargetPointControl
{
    bool localNavigation;

    public Vector2 TargetPosition => MapObject.Position;
    public Vector2 NavigationPivot => MapObject.NavigationPivot;
    public Vector2 MarkerPivot => MapObject.Pivot.WorldPosition is var place ? new(place.X, place.Y) : default;
    public bool TargetIsAvailable => MapObject.IsAvailable;
    public bool IsPuzzle => false;
    public MapObjectController Controller => MapObject;

    public void Init(bool parentNavigation) => localNavigation = parentNavigation;

    public bool ShowNavigation(out IReadOnlyList<Vector2> positions, IComparer<ITargetPointControl>? comparer = null)
    {
        positions = localNavigation ? [] : [NavigationPivot];
        return localNavigation;
    }

    public bool ShowNavigationPointer(out IReadOnlyList<NavigationPointerData> pointers)
    {
        pointers = localNavigation ? [] : [new(NavigationPivot, MapObject)];
        return localNavigation;
    }

    public bool ShowMarkers(out IReadOnlyList<MarkerData> markers)
    {
        markers = localNavigation ? [] : [new(MarkerPivot, MapObject)];
        return localNavigation;
    }

    public void ShowOutline(bool isShown) => MapObject.Object.GetBelow<MapItemView>()?.ShowOutline(isShown);
}
