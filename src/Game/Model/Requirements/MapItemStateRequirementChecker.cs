/*
 * Answers whether an object's state fits a requirement and, as a side result, leaves in
 * BuildingTask what building it lacks. The two come from separate lookups, so BuildingTask may
 * change although the requirement isn't met. Nothing here resets it: whoever measures anew must do
 * so first, as ProgressRequirementVisitor does in Begin.
 */
using Cloudlift.Engine.Injection;
using Cloudlift.Game.Library;
using Cloudlift.Game.Saves;

namespace Cloudlift.Game.Model;

/// Judges quest items of the map and meta objects by their state, and notes what those that are built still lack.
/// What the map has no record of isn't met.
public class MapItemStateRequirementChecker : DefaultRequirementVisitor
{
    [Inject] protected readonly IMetaItem metaItems = null!;
    [Inject] protected readonly IAllMapObjectsGlobal mapObjects = null!;
    [Inject] protected readonly IPayable payable = null!;

    /// Of the last object found.
    public BuildingTask BuildingTask { get; protected set; }

    public override bool Check(MapItemRequirement requirement)
    {
        // An object that isn't on the map leaves the earlier BuildingTask standing.
        if (mapObjects[MapItemType.QuestItem]?.TryGetOnMap(requirement.Id, out var onMap) == true)
            BuildingTask = CheckBuildingTask(onMap);
        return TryGetMapObjectByLibId(requirement.Id, out var item) && requirement.State.Compare(item.State);
    }

    public override bool Check(MetaItemRequirement requirement)
    {
        // Stops at the first object that is ready: Active, Ready, Active ends as Ready. Before
        // that, a later object overwrites an earlier one.
        if (metaItems.TryGetMetaObject(requirement.Id, out var meta))
            for (var i = 0; i < meta.MapItems.Count && BuildingTask != BuildingTask.Ready; i++)
                if (TryGetMapObject(meta.MapItems[i], out var item))
                    BuildingTask = CheckBuildingTask(item);
        return metaItems.TryGetItem(requirement.Id, out var data) && requirement.State.Compare(data.State);
    }

    protected bool TryGetMapObjectByLibId(int libId, out MapObject item) => mapObjects.TryGetQuestItem(libId, out item);

    protected bool TryGetMapObject(ObjectId id, out MapObject item)
    {
        // Needed because the call below is skipped when there is no quest item collection.
        item = default;
        return mapObjects[MapItemType.QuestItem]?.TryGetObject(id, out item) == true;
    }

    protected BuildingTask CheckBuildingTask(MapObject item)
    {
        // No state at all gives None too.
        if (mapObjects[MapItemType.QuestItem]?.GetObjectState(new(item.Id, item.LevelId)) is not { IsBuilding: true } state)
            return BuildingTask.None;
        // With a cost of 10, having 9 gives Active and 10 gives Ready; without any cost it is
        // Ready at once.
        foreach (var (itemId, amount) in state.Cost.Each)
            if (payable.GetItemAmount(itemId) < amount)
                return BuildingTask.Active;
        return BuildingTask.Ready;
    }

    /// Using the one may bring something that building the other costs.
    protected static bool MapObjectHasItemsForBuilding(StateInfo? used, StateInfo? building)
    {
        if (used == null || building == null)
            return false;
        // Only the ids are compared, not whether the amount would suffice.
        foreach (var (itemId, _) in building.Cost.Each)
            foreach (var variant in used.Reward.Each)
                if (variant.Variant.Contains(itemId))
                    return true;
        return false;
    }
}
