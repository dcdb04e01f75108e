using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Routines;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Map.Objects;
using Cloudlift.Game.Map.Rewards;
using Cloudlift.Game.Map.Screen;
using Cloudlift.Game.Map.Targets;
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

    /// No timeline plays these changes yet: each thing shows by itself what has become of it.
    IEnumerator<Wait> TimelinePartVisualAction(TimelinePartActionData data)
    {
        foreach (var mapObject in Find(data.MapIds.Concat(data.LibIds.SelectMany(objectsController.ObjectIdByLibId)).Distinct().ToArray()))
            if (mapObject.Record.IsDeleted)
                mapObject.OnObjectDelete();
            else
                mapObject.OnObjectNextState(mapObject.Record.State);
        yield break;
    }

    /// What has gone meanwhile is passed over.
    IEnumerable<MapObjectController> Find(IEnumerable<int> ids)
    {
        foreach (var id in ids)
            if (objectsController.TryGetObject(id, out var mapObject))
                yield return mapObject;
    }
}
