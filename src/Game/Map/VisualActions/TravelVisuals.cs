using Cloudlift.Engine.Animation;
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Routines;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Map.Field;
using Cloudlift.Game.Map.Npcs;
using Cloudlift.Game.Map.Screen;
using Cloudlift.Game.Map.Timelines;
using Cloudlift.Game.Session;
using Cloudlift.Game.Transactions;

namespace Cloudlift.Game.Map.VisualActions;

/// New ways open, and the player goes elsewhere.
public sealed class TravelVisuals : Component
{
    [Inject] readonly VisualActionsController visualActions = null!;
    [Inject] readonly ExplorationFieldController field = null!;
    [Inject] readonly OpenTilesController openTiles = null!;
    [Inject] readonly CloudTilemapController clouds = null!;
    [Inject] readonly CharactersGroupController charactersGroup = null!;
    [Inject] readonly CameraNavigation navigation = null!;
    [Inject] readonly IExplorationSoundDispatcher sounds = null!;
    [Inject] readonly IPreloaderController preloader = null!;
    [Inject] readonly MapTimelineController timelines = null!;

    /// Islands from which one sees the ferry leave; its last picture stays until the curtain has closed.
    const string Departure = "casting_off";

    protected override void Created()
    {
        visualActions.Plays<EntryPointActionData>(data => data.IsUnlock ? EntryPointUnlockVisual(data) : EntryPointMoveVisual(data), blocksQuestMarkers: true);
        visualActions.Plays<JumpToTargetActionData>(JumpToTargetVisual);
        visualActions.Plays<LocationChangeActionData>(LocationChangeVisual);
    }

    /// The clouds part over it, and one should see it.
    IEnumerator<Wait> EntryPointMoveVisual(EntryPointActionData data)
    {
        sounds.FireOnceEvent("CloudsPart");
        clouds.OpenEntryPointClouds(data.Uid);
        yield return Wait.For(navigation.NavigateToEntryPoint(data.Uid));
    }

    IEnumerator<Wait> EntryPointUnlockVisual(EntryPointActionData data)
    {
        OpenEntry(data.Uid);
        yield break;
    }

    IEnumerator<Wait> JumpToTargetVisual(JumpToTargetActionData data)
    {
        if (OpenEntry(data.TargetUid) is not { } entry)
            yield break;
        charactersGroup.SetMainCharacterTile(entry.IntPos);
        if (data.MoveCamera)
            navigation.JumpToPosition(ExplorationTilePosition.CellCenterToWorld(entry.IntPos));
    }

    /// One can walk there from now on. None when the story hasn't opened it yet.
    EntryPointController? OpenEntry(string uid)
    {
        if (field.GetEntryPoint(uid) is not { IsUnlocked: true } entry)
        {
            Log.Error($"No opened entry: {uid}");
            return null;
        }
        openTiles.ForceTileRelease(entry.IntPos);
        return entry;
    }

    /// What comes after it is played there. When the journey comes to nothing, the curtain opens on this same map.
    IEnumerator<Wait> LocationChangeVisual(LocationChangeActionData data)
    {
        if (data.IsEpisode && timelines.Has(Departure))
        {
            var hasLeft = false;
            timelines.PlayTrack(Departure, ClipEnd.Hold, () => hasLeft = true);
            yield return Wait.Until(() => hasLeft);
        }
        preloader.PreloadToMap(data.Target ?? "");
        yield return Wait.While(() => preloader.IsPreloaderActive);
        timelines.Stop();
    }
}
