using Cloudlift.Engine.Animation;
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Routines;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Map.Npcs;
using Cloudlift.Game.Map.Objects;
using Cloudlift.Game.Map.Rewards;
using Cloudlift.Game.Map.Screen;
using Cloudlift.Game.Map.Targets;
using Cloudlift.Game.Map.Timelines;
using Cloudlift.Game.Transactions;

namespace Cloudlift.Game.Map.VisualActions;

/// Map objects that go, or go on to another state.
public sealed class MapObjectVisuals : Component
{
    [Inject] readonly VisualActionsController visualActions = null!;
    [Inject] readonly ObjectsController objectsController = null!;
    [Inject] readonly CameraNavigation navigation = null!;
    [Inject] readonly TaskMarkersController taskMarkers = null!;
    [Inject] readonly RewardParticlesController rewards = null!;
    [Inject] readonly MapTimelineController timelines = null!;
    [Inject] readonly NpcHub npcHub = null!;

    protected override void Created()
    {
        visualActions.Plays<MapItemDeleteActionData>(MapItemDeleteVisual);
        visualActions.Plays<MapItemNextStateActionData>(MapItemNextStateVisual, blocksQuestMarkers: true);
        visualActions.Plays<MapItemSetStateActionData>(MapItemSetStateVisual, blocksQuestMarkers: true);
        visualActions.Plays<HighlightMapObjectsActionData>(HighlightMapObjectsVisual);
        visualActions.Plays<TimelinePartActionData>(TimelinePartVisualAction);
    }

    IEnumerator<Wait> MapItemDeleteVisual(MapItemDeleteActionData data)
    {
        int[] ids = data.MapObjectId > 0 ? [data.MapObjectId] : objectsController.ObjectIdByLibId(data.LibId);
        if (ids.Length == 0)
            Log.Error($"MapItemDeleteVisual: no object with id {data.MapObjectId}, LibId {data.LibId}");
        List<MapObjectController> going = [.. Find(ids)];
        going.ForEach(mapObject => mapObject.RemoveTouchCollider());
        if (data.NeedNavigation)
            yield return Wait.For(navigation.NavigateToMapObj(ids[0]));
        going.ForEach(mapObject => mapObject.OnObjectDelete());
        taskMarkers.ShowMarkers();
        yield return WhatQuestsWaitFor();
    }

    /// It may come out of what has just changed.
    Wait WhatQuestsWaitFor() => Wait.While(() => rewards.IsQuestRewardActive);

    IEnumerator<Wait> MapItemNextStateVisual(MapItemNextStateActionData data)
    {
        if (data.NeedNavigation && data.ObjectIds.Length > 0)
            yield return Wait.For(navigation.NavigateToMapObj(data.ObjectIds[0]));
        foreach (var (id, state) in data.ObjectIds.Zip(data.NextStates))
            if (objectsController.TryGetObject(id, out var mapObject))
                mapObject.OnObjectNextState(state);
            else
                Log.Warning($"[MapItemNextStateVisual] MapObjectController with id = {id} was not found");
        yield return Wait.While(() => Find(data.ObjectIds).Any(mapObject => mapObject.IsBeingBuilt));
        taskMarkers.ShowMarkers();
        yield return WhatQuestsWaitFor();
    }

    IEnumerator<Wait> MapItemSetStateVisual(MapItemSetStateActionData data)
    {
        var ids = objectsController.ObjectIdByLibId(data.LibId);
        if (ids.Length == 0)
            Log.Error($"MapItemSetStateVisual: no object with LibId {data.LibId}");
        else if (data.NeedNavigation)
            yield return Wait.For(navigation.NavigateToMapObj(ids[0]));
        foreach (var mapObject in Find(ids))
            mapObject.OnObjectSetState(data.State);
        taskMarkers.ShowMarkers();
    }

    IEnumerator<Wait> HighlightMapObjectsVisual(HighlightMapObjectsActionData data)
    {
        foreach (var mapObject in Find(data.MapObjects))
        {
            mapObject.Animate(MapObjectAnimations.OnNavigation);
            if (data.ShowPrice)
                mapObject.ShowPrice();
        }
        yield break;
    }

    /// The scene shows these changes; at its end the things themselves have become so. Without a scene each shows it by itself.
    IEnumerator<Wait> TimelinePartVisualAction(TimelinePartActionData data)
    {
        var (isOver, began) = (false, timelines.Current);
        timelines.PlayTrack(data.AnimatedTrack, data.AnimatedMode switch { "loop" => ClipEnd.Loop, "hold" => ClipEnd.Hold, _ => ClipEnd.Stop }, () =>
        {
            isOver = true;
            BringUpToDate(data, isSeen: timelines.Current != began);
        });
        yield return Wait.Until(() => isOver);
        taskMarkers.ShowMarkers();
    }

    void BringUpToDate(TimelinePartActionData data, bool isSeen)
    {
        foreach (var mapObject in Find(data.MapIds.Concat(data.LibIds.SelectMany(objectsController.ObjectIdByLibId)).Distinct().ToArray()))
            if (mapObject.Record.IsDeleted)
                mapObject.OnObjectDelete(longAgo: isSeen);
            else if (isSeen)
                mapObject.OnObjectSetState(mapObject.Record.State);
            else
                mapObject.OnObjectNextState(mapObject.Record.State);
        foreach (var (npcId, stateId) in data.People)
            npcHub.SetState(npcId, stateId, isSeen);
    }

    /// What has gone meanwhile is passed over.
    IEnumerable<MapObjectController> Find(IEnumerable<int> ids)
    {
        foreach (var id in ids)
            if (objectsController.TryGetObject(id, out var mapObject))
                yield return mapObject;
    }
}
