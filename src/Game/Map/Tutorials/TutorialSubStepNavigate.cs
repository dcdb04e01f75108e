using System.Numerics;
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Routines;
using Cloudlift.Game.Map.Screen;
using Cloudlift.Game.Map.Targets;

namespace Cloudlift.Game.Map.Tutorials;

/// The camera goes where the lesson is.
public sealed class TutorialSubStepNavigate(TutorialSubStep setup) : TutorialSubStepBase(setup)
{
    [Inject] readonly CameraNavigation navigation = null!;

    protected override IEnumerator<Wait> ClassSpecificExecute()
    {
        if (targets.Thing(Setup.Thing) is { } thing)
            return Go(navigation, thing.NavigationPivot);
        Log.Error($"[TUTORIAL] Target item {Setup.Thing} is not Map Object. Check config.");
        return Go(navigation, null);
    }

    /// What is well in view already needs no flight.
    internal static IEnumerator<Wait> Go(CameraNavigation navigation, Vector2? place)
    {
        const float WellInView = 0.22f;
        if (place is not { } there || navigation.PositionInScreen(there, WellInView))
            yield break;
        var flight = navigation.MoveCamera(there);
        yield return Wait.While(() => flight.IsRunning);
    }
}

/// The same for what a quest asks for.
public sealed class TutorialSubStepGeoMarkerNavigate(TutorialSubStep setup) : TutorialSubStepBase(setup)
{
    [Inject] readonly CameraNavigation navigation = null!;
    [Inject] readonly TaskMarkersController taskMarkers = null!;

    protected override IEnumerator<Wait> ClassSpecificExecute()
    {
        if (taskMarkers.GetActiveMarker() is null)
            taskMarkers.ShowMarkersInstantly();
        var marker = taskMarkers.GetActiveMarker();
        if (marker is null)
            Log.Error("[TUTORIAL] TaskMarker item is not Map Object. Check config.");
        return TutorialSubStepNavigate.Go(navigation, marker?.Place);
    }
}
