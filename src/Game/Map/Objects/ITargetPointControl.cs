using System.Numerics;

namespace Cloudlift.Game.Map.Objects;

/// Something that a quest may point at. The flags that its questions give say whether it stands for itself as a whole;
/// otherwise each of the places is shown.
public interface ITargetPointControl
{
    /// Where it stands: for distances and routes.
    Vector2 TargetPosition { get; }

    /// Where the camera looks.
    Vector2 NavigationPivot { get; }

    /// Where its marker hangs.
    Vector2 MarkerPivot { get; }

    /// Somebody can get to it now.
    bool TargetIsAvailable { get; }
    bool IsPuzzle { get; }

    /// The thing behind it, if there is only one.
    MapObjectController? Controller { get; }

    /// A group shows it.
    void Init(bool parentNavigation);

    bool ShowNavigation(out IReadOnlyList<Vector2> positions, IComparer<ITargetPointControl>? comparer = null);
    bool ShowNavigationPointer(out IReadOnlyList<NavigationPointerData> pointers);
    bool ShowMarkers(out IReadOnlyList<MarkerData> markers);
    void ShowOutline(bool isShown);
}

public readonly record struct NavigationPointerData(Vector2 Position, MapObjectController? MapObject);

public readonly record struct MarkerData(Vector2 Position, MapObjectController? MapObject);
