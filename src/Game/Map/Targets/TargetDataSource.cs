using Cloudlift.Engine.Injection;
using Cloudlift.Game.Library;
using Cloudlift.Game.Map.Objects;
using Cloudlift.Game.Model;
using Cloudlift.Game.Saves;

namespace Cloudlift.Game.Map.Targets;

/// Which things on the map would bring the player nearer to what is required.
public sealed class TargetDataSource
{
    [Inject] readonly ObjectsController objectsController = null!;
    [Inject] readonly LibQuestItems libQuests = null!;
    [Inject] readonly LibAllMapItems libMapItems = null!;
    [Inject] readonly IAllMapObjectsGlobal mapObjects = null!;

    /// Of all tasks of a quest, also those that are done.
    public List<ITargetPointControl> GetAllTargetsForQuest(int questId, IComparer<ITargetPointControl>? comparer = null) =>
        InOrder([.. (libQuests[questId]?.Tasks ?? []).SelectMany(task => Find(task.EndRequirement))], comparer);

    public List<ITargetPointControl> GetTargetsByRequirement(Requirements requirements, IComparer<ITargetPointControl>? comparer = null) =>
        InOrder(Find(requirements), comparer);

    /// Equal ones stay in the order of the map's file.
    static List<ITargetPointControl> InOrder(List<ITargetPointControl> targets, IComparer<ITargetPointControl>? comparer) =>
        comparer is null ? targets : [.. targets.Order(comparer)];

    List<ITargetPointControl> Find(Requirements requirements)
    {
        var asked = new TargetVisitor(mapObjects);
        requirements.MeetsAll(asked);
        return [.. objectsController.Each().Where(mapObject => IsTarget(mapObject, asked)).Select(mapObject => mapObject.TargetPointControl).OfType<ITargetPointControl>()];
    }

    bool IsTarget(MapObjectController mapObject, TargetVisitor asked) =>
        asked.Items.Count > 0 && mapObject.GetObjectState()?.Reward.AllItemIds.Any(asked.Items.Contains) == true
        || asked.MapItems.Contains((int)mapObject.LibId)
        || asked.Levels.Count > 0 && LeadsTo(mapObject).Any(asked.Levels.Contains);

    /// The parts of the map that using it leads to.
    IEnumerable<int> LeadsTo(MapObjectController mapObject) =>
        from action in libMapItems[mapObject.Type]?.GetState((int)mapObject.LibId, mapObject.ItemState)?.Actions ?? []
        where action.Name == "gameLevel"
        select action.Params.GetValueOrDefault("gameLevel") is int level ? level : 0;

    /// Notes what requirements ask for, and lets every one of them pass.
    sealed class TargetVisitor(IAllMapObjectsGlobal mapObjects) : DefaultRequirementVisitor
    {
        public readonly List<int> Items = [], Levels = [];

        /// Library ids of things that aren't yet as they should be.
        public readonly List<int> MapItems = [];

        public override bool Check(ItemRequirement requirement) => Note(Items, requirement.Id);
        public override bool Check(GameLevelRequirement requirement) => Note(Levels, requirement.GameLevel);
        public override bool Check(DeleteItemRequirement requirement) => Note(MapItems, requirement.Id); // it is there, so it is still to go

        public override bool Check(MapItemRequirement requirement) =>
            mapObjects[MapItemType.QuestItem]?.TryGetByLibId(requirement.Id, out var item) == true && requirement.State.Compare(item.State) || Note(MapItems, requirement.Id);

        static bool Note(List<int> ids, int id)
        {
            ids.Add(id);
            return true;
        }
    }
}
