using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Routines;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Map.Objects;
using Cloudlift.Game.Transactions;

namespace Cloudlift.Game.Map.VisualActions;

/// Map objects that go, or go on to another state.
public sealed class MapObjectVisuals : Component
{
    [Inject] readonly VisualActionsController visualActions = null!;
    [Inject] readonly ObjectsController objectsController = null!;

    protected override void Created()
    {
        visualActions.Plays<MapItemDeleteActionData>(MapItemDeleteVisual);
        visualActions.Plays<MapItemNextStateActionData>(MapItemNextStateVisual, blocksQuestMarkers: true);
        visualActions.Plays<MapItemSetStateActionData>(MapItemSetStateVisual, blocksQuestMarkers: true);
    }

    IEnumerator<Wait> MapItemDeleteVisual(MapItemDeleteActionData data)
    {
        int[] ids = data.MapObjectId > 0 ? [data.MapObjectId] : [.. objectsController.ObjectIdByLibId(data.LibId)];
        if (ids.Length == 0)
            Log.Error($"MapItemDeleteVisual: no object with id {data.MapObjectId}, LibId {data.LibId}");
        foreach (var id in ids)
            if (objectsController.TryGetObject(id, out var mapObject))
                mapObject.OnObjectDelete();
        yield break;
    }

    IEnumerator<Wait> MapItemNextStateVisual(MapItemNextStateActionData data)
    {
        foreach (var (id, state) in data.ObjectIds.Zip(data.NextStates))
            if (objectsController.TryGetObject(id, out var mapObject))
                mapObject.OnObjectSetState(state);
        yield break;
    }

    IEnumerator<Wait> MapItemSetStateVisual(MapItemSetStateActionData data)
    {
        foreach (var id in objectsController.ObjectIdByLibId(data.LibId))
            if (objectsController.TryGetObject(id, out var mapObject))
                mapObject.OnObjectSetState(data.State);
        yield break;
    }
}
