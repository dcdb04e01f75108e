using Cloudlift.Engine.Injection;
using Cloudlift.Game.Library;
using Cloudlift.Game.Model;

namespace Cloudlift.Game.Transactions;

/// A map object goes on to its next state; or all objects of a library id on the current level do.
public sealed class NextStateTransaction : BaseTransaction
{
    [Inject] readonly IAllMapObjectsInternal allInfoMapObject = null!;

    MapItemType type;
    MapObjectTarget target;

    internal static NextStateTransaction Create(MapItemType type, IReadOnlyDictionary<string, object?> parameters, object? context) =>
        new() { type = type, target = MapObjectTarget.Read(parameters, context) };

    // Simple items never go on together.
    protected internal override bool IsValid() => type == MapItemType.SimpleItem ? target.IsObject : target.IsValid;

    protected override void ClassSpecificExecute()
    {
        var mapObjects = allInfoMapObject.GetMapObjectInternal(type)!;
        var next = target.LibId != 0 ? mapObjects.GetNextStatesByLibId(target.LibId) : [mapObjects.GetNextState(target.Object)];

        // First of all: what follows from the change is played after it.
        AddVisualAction(new MapItemNextStateActionData(
            target.Object.Id, target.LibId, target.NeedNavigation, [.. next.Select(step => step.Id.Id)], [.. next.Select(step => step.State)]));
        if (target.LibId != 0)
            mapObjects.NextStateByLibId(target.LibId);
        else
            mapObjects.NextState(target.Object);
    }

    protected override void RegisterParams() => LogInfo(("type", type), ("target", target));
}
