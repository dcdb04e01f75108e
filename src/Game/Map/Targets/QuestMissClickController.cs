using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Library;
using Cloudlift.Game.Map.Objects;
using Cloudlift.Game.Model;

namespace Cloudlift.Game.Map.Targets;

/// Notices when the player keeps using things that no quest needs, and reminds them of one.
public sealed class QuestMissClickController : Component
{
    const int SimpleHintCount = 3, AdvancedHintCount = 6;

    [Inject] readonly Container container = null!;
    [Inject] readonly ObjectsController objectsController = null!;
    [Inject] readonly IQuestController questController = null!;
    [Inject] readonly LibQuestItems libQuests = null!;

    MapItemForQuestVisitor visitor = null!;
    int counter;

    public event Action? RunSimpleHint, RunAdvancedHint;

    /// The player has looked at a quest.
    public void Reset() => counter = 0;

    protected override void Started()
    {
        visitor = container.Create<MapItemForQuestVisitor>();
        foreach (var mapObject in objectsController.Each(MapItemType.QuestItem))
            mapObject.OnTryUseItem += () => Click(mapObject);
    }

    void Click(MapObjectController mapObject)
    {
        if (!mapObject.IsAvailable || questController.ActiveQuests.Count == 0)
            return;
        visitor.Used = mapObject;
        counter = IsForQuest() ? 0 : counter + 1;
        if (counter >= AdvancedHintCount)
            RunAdvancedHint?.Invoke();
        else if (counter >= SimpleHintCount)
            RunSimpleHint?.Invoke();
    }

    bool IsForQuest() => questController.ActiveQuests.Any(quest => libQuests[quest.QuestId]?.Tasks.Any(task => task.EndRequirement.MeetsAny(visitor)) == true);

    /// Agrees when using the thing brings a task nearer to its end: it is asked for itself, gives what is asked for,
    /// or gives something that a building needs.
    sealed class MapItemForQuestVisitor : MapItemStateRequirementChecker
    {
        public MapObjectController Used = null!;

        public override bool Check(ItemRequirement requirement) => Used.GetObjectState()?.Reward.AllItemIds.Contains(requirement.Id) == true;
        public override bool Check(DeleteItemRequirement requirement) => requirement.Id == Used.LibId;
        public override bool Check(MetaItemRequirement requirement) =>
            metaItems.TryGetMetaObject(requirement.Id, out var meta) && meta.MapItems.Contains(Used.Id);
        public override bool Check(QuestRequirement requirement) => false;
        public override bool Check(MissionRequirement requirement) => false;
        public override bool Check(GameLevelRequirement requirement) => false;

        public override bool Check(MapItemRequirement requirement) => requirement.Id == Used.LibId
            || TryGetMapObjectByLibId(requirement.Id, out var building) && CheckBuildingTask(building) != BuildingTask.None
            && MapObjectHasItemsForBuilding(Used.GetObjectState(), mapObjects[MapItemType.QuestItem]!.GetObjectState(new(building.Id, building.LevelId)));
    }
}
