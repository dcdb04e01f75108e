using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Groups that wait for falling items. Each is an entity, and its items carry its number.
sealed class WaitingGroupsHelper(Board board)
{
    readonly World world = board.World;
    readonly Query forced = board.World.Query<ForceWaitingGroupMatchComponent>();
    readonly Query items = board.World.Query<PositionComponent, ItemInWaitingGroupComponent>();
    readonly Query matchable = board.World.Query(MatchingSystem.Matchable);
    int groupIndex;

    /// A group that grows keeps its number, and with it the time for which it has waited.
    public void AddWaitingGroup(List<Cell> group, Dictionary<Cell, Entity> staticPlaces)
    {
        var number = 0;
        foreach (var cell in group)
            if (staticPlaces.TryGetValue(cell, out var item) && world.TryGet<ItemInWaitingGroupComponent>(item, out var member))
            {
                number = member.GroupIndex;
                break;
            }
        if (number == 0)
            world.Create(new WaitingGroupComponent(number = ++groupIndex, board.Now));
        foreach (var cell in group)
            if (staticPlaces.TryGetValue(cell, out var item))
                world.Add(item, new ItemInWaitingGroupComponent(number));
    }

    /// Takes out one group that has waited long enough: false when there is none left.
    /// Something may have taken items of it meanwhile; the others are free again.
    public bool TakeExpired(GroupsHelper group, Dictionary<Cell, Entity> elements)
    {
        if (forced.IsEmpty)
            return false;
        var number = world.Get<ForceWaitingGroupMatchComponent>(forced.First).GroupIndex;
        world.Destroy(forced.First);
        group.Clear();
        elements.Clear();
        foreach (var item in items)
            if (world.Get<ItemInWaitingGroupComponent>(item).GroupIndex == number)
            {
                world.Remove<ItemInWaitingGroupComponent>(item);
                if (!matchable.Contains(item))
                    continue;
                var cell = world.Get<PositionComponent>(item).Position;
                group.Add(cell);
                elements[cell] = item;
            }
        return true;
    }
}
