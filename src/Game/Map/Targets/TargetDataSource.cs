using Cloudlift.Engine.Injection;
using Cloudlift.Game.Library;
using Cloudlift.Game.Map.Objects;
using Cloudlift.Game.Model;

namespace Cloudlift.Game.Map.Targets;

/// Which things on the map would bring the player nearer to what is required.
public sealed class TargetDataSource
{
    [Inject] readonly ObjectsController objectsController = null!;
    [Inject] readonly LibQuestItems libQuests = null!;
    [Inject] readonly LibAllMapItems libMapItems = null!;
    [Inject] readonly IAllMapObjectsGlobal mapObjects = null!;
    [Inject] readonly LibGameLevels libGameLevels = null!;
    [Inject] readonly IMetaItem metaItems = null!;

    /// Of all tasks of a quest, also those that are done.
    public List<ITargetPointControl> GetAllTargetsForQuest(int questId, IComparer<ITargetPointControl>? comparer = null) =>
        InOrder([.. (libQuests[questId]?.Tasks ?? []).SelectMany(task => Find(task.EndRequirement))], comparer);

    public List<ITargetPointControl> GetTargetsByRequirement(Requirements requirements, IComparer<ITargetPointControl>? comparer = null) =>
        InOrder(Find(requirements), comparer);

    /// As many things that give the item as bring what is still missing of it, at least one.
    public List<MapObjectController> GetSources(ItemInfo item, IComparer<ITargetPointControl> comparer)
    {
        var parts = objectsController.MetaObjects.Where(meta => metaItems.GetStatesReward(meta.MetaId).Any(reward => reward.AllItemIds.Contains(item.ItemId)))
            .SelectMany(meta => meta.GetMapObjects());
        var candidates = objectsController.Each().Where(mapObject => Gives(mapObject, item.ItemId)).Union(parts)
            .Where(mapObject => mapObject is { IsAlive: true, IsGone: false });
        var (sources, missing) = (new List<MapObjectController>(), item.Need - item.Have);
        foreach (var mapObject in candidates.OrderBy(mapObject => mapObject.TargetPointControl!, comparer))
        {
            sources.Add(mapObject);
            missing -= mapObject.GetObjectState()?.Reward.Each.Select(variant => variant.Variant[item.ItemId]).FirstOrDefault(amount => amount > 0) ?? 0;
            if (missing <= 0)
                break;
        }
        return sources;
    }

    static bool Gives(MapObjectController mapObject, int itemId) => mapObject.GetObjectState()?.Reward.AllItemIds.Contains(itemId) == true;

    /// Equal ones stay in the order of the map's file.
    static List<ITargetPointControl> InOrder(List<ITargetPointControl> targets, IComparer<ITargetPointControl>? comparer) =>
        comparer is null ? targets : [.. targets.Order(comparer)];

    List<ITargetPointControl> Find(Requirements requirements)
    {
        var asked = new TargetVisitor(mapObjects, metaItems);
        requirements.MeetsAll(asked);
        return [.. objectsController.Each().Where(mapObject => IsTarget(mapObject, asked))
            .Select(mapObject => mapObject.TargetPointControl).OfType<ITargetPointControl>(),
            .. objectsController.MetaObjects.Where(meta => asked.MetaItems.Contains(meta.MetaId))];
    }

    bool IsTarget(MapObjectController mapObject, TargetVisitor asked) =>
        asked.Items.Exists(item => Gives(mapObject, item))
        || asked.MapItems.Contains((int)mapObject.LibId)
        || asked.Levels.Count > 0 && LeadsTo(mapObject).Any(asked.Levels.Contains);

    /// The parts of the map that using it leads to; of another island, where one arrives.
    IEnumerable<int> LeadsTo(MapObjectController mapObject) =>
        from action in libMapItems[mapObject.Type]?.GetState((int)mapObject.LibId, mapObject.ItemState)?.Actions ?? []
        select action.Name switch
        {
            "gameLevel" when action.Params.GetValueOrDefault("gameLevel") is int level => level,
            "episode" when action.Params.GetValueOrDefault("episode") is int episode => libGameLevels.GetMainLevelForChapter(episode),
            _ => 0,
        };

    /// Notes what requirements ask for, and lets every one of them pass.
    sealed class TargetVisitor(IAllMapObjectsGlobal mapObjects, IMetaItem metaItems) : DefaultRequirementVisitor
    {
        public readonly List<int> Items = [], Levels = [];

        /// Library ids of things, and numbers of groups, that aren't yet as they should be.
        public readonly List<int> MapItems = [], MetaItems = [];

        public override bool Check(ItemRequirement requirement) => Note(Items, requirement.Id);
        public override bool Check(GameLevelRequirement requirement) => Note(Levels, requirement.GameLevel);
        public override bool Check(DeleteItemRequirement requirement) => Note(MapItems, requirement.Id); // it is there, so it is still to go

        public override bool Check(MapItemRequirement requirement) =>
            mapObjects[MapItemType.QuestItem]?.TryGetByLibId(requirement.Id, out var item) == true
                && requirement.State.Compare(item.State) || Note(MapItems, requirement.Id);

        public override bool Check(MetaItemRequirement requirement) =>
            metaItems.TryGetItem(requirement.Id, out var meta) && requirement.State.Compare(meta.State) || Note(MetaItems, requirement.Id);

        static bool Note(List<int> ids, int id)
        {
            ids.Add(id);
            return true;
        }
    }
}
