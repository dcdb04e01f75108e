using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Routines;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Library;
using Cloudlift.Game.Map.Objects;
using Cloudlift.Game.Map.Screen;

namespace Cloudlift.Game.Map.Targets;

/// Shows the way to what is required: the camera flies to the nearest thing, and all of them make themselves seen.
public sealed class NavigationPointerController : Component
{
    const float AnimationTime = 2, BetweenHops = 0.66f;

    [Inject] readonly TargetDataSource targets = null!;
    [Inject] readonly TaskMarkersController taskMarkers = null!;
    [Inject] readonly CameraNavigation navigation = null!;
    [Inject] readonly IMapPlaces places = null!;

    Routine? highlight;

    /// There was something to show the last time: its sign can be tapped, even when clouds lie over it.
    public bool HasFound { get; private set; }

    /// Ends with the flight; the things go on for a while. Who takes the camera meanwhile only ends it earlier.
    public IEnumerator<Wait> ShowPointerForTargetByRequirements(Requirements requirements, bool showPrice)
    {
        highlight?.Stop();
        var comparer = new NavigationTargetComparer(places.PlayerPosition);
        var found = targets.GetTargetsByRequirement(requirements, comparer);
        HasFound = false;
        foreach (var target in found)
        {
            target.ShowNavigation(out var positions, comparer);
            if (positions.Count == 0)
                continue;
            HasFound = true;
            yield return Wait.For(navigation.NavigateToPosition(positions[0], force: true));
            break;
        }
        taskMarkers.ShowMarkers();
        highlight = Run(Highlight(found, showPrice));
    }

    IEnumerator<Wait> Highlight(List<ITargetPointControl> found, bool showPrice)
    {
        List<MapObjectController> mapObjects = [];
        foreach (var target in found)
        {
            target.ShowNavigationPointer(out var pointers);
            mapObjects.AddRange(pointers.Select(pointer => pointer.MapObject).OfType<MapObjectController>());
        }
        if (showPrice)
            mapObjects.Find(mapObject => mapObject.IsAvailable)?.ShowPrice();
        try
        {
            for (var passed = 0f; passed < AnimationTime; passed += BetweenHops)
            {
                foreach (var mapObject in mapObjects)
                    if (mapObject is { IsAlive: true, IsSelected: false, IsGone: false })
                        mapObject.Animate(MapObjectAnimations.OnNavigation);
                yield return Wait.Seconds(BetweenHops);
            }
        }
        finally
        {
            foreach (var mapObject in mapObjects)
                if (mapObject is { IsAlive: true, IsSelected: false, IsGone: false })
                    mapObject.Animate(MapObjectAnimations.Idle);
        }
    }
}
