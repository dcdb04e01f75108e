using Cloudlift.Engine.Injection;
using Cloudlift.Game.Library;
using Cloudlift.Game.Model;

namespace Cloudlift.Game.Transactions;

/// Clears a map object away; by library id the first one on the current level.
public sealed class DeleteItemTransaction : BaseTransaction
{
    [Inject] readonly IAllMapObjectsInternal allInfoMapObject = null!;

    MapItemType type;
    MapObjectTarget target;

    internal static DeleteItemTransaction Create(MapItemType type, IReadOnlyDictionary<string, object?> parameters, object? context) =>
        new() { type = type, target = MapObjectTarget.Read(parameters, context) };

    protected internal override bool IsValid() => target.IsValid;

    protected override void ClassSpecificExecute()
    {
        AddVisualAction(new MapItemDeleteActionData(target.Object.Id, target.LibId, target.NeedNavigation));
        var mapObjects = allInfoMapObject.GetMapObjectInternal(type)!;
        if (target.LibId != 0)
            mapObjects.DeleteByLibId(target.LibId);
        else
            mapObjects.DeleteObject(target.Object);
    }

    protected override void RegisterParams() => LogInfo(("type", type), ("target", target));
}
