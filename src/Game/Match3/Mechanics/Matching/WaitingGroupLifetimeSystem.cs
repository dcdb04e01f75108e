/*
 * Ages the waiting groups against Board.Now and turns each one that is too old into a forced
 * match. The group's entity swaps its waiting component for a forced one with the same number, and
 * its items are made ready, so that MatchingSystem, which requires ready items, can take the group
 * out.
 */
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Ends the waiting of groups: after a while, and at once for a group that the player has just swapped into.
public sealed class WaitingGroupLifetimeSystem : BoardSystem
{
    float groupLifetime;
    Query groups = null!, items = null!, swapped = null!;

    protected override void Created()
    {
        RequireMainLoop();
        groups = Require<WaitingGroupComponent>();
        items = Find<ItemInWaitingGroupComponent>();
        swapped = Find<ItemInWaitingGroupComponent, SwipeToComponent>();
    }

    protected internal override void ReadSettings() => groupLifetime = Setting(M3Setting.WaitingGroupMaxLifetime);

    protected override void Update(float delta)
    {
        foreach (var entity in groups)
        {
            var group = World.Get<WaitingGroupComponent>(entity);
            // A swapped item adds 1 to the group's age in each update: with Now 10, start 9.5 and
            // lifetime 1, the age goes from 0.5 to 1.5 and the group ends now. The local group is
            // a copy, hence the write through World.Get.
            if (Holds(swapped, group.GroupIndex))
                World.Get<WaitingGroupComponent>(entity).TimeStart = --group.TimeStart;
            if (Board.Now - group.TimeStart <= groupLifetime)
                continue;
            World.Remove<WaitingGroupComponent>(entity);
            World.Add(entity, new ForceWaitingGroupMatchComponent(group.GroupIndex));
            foreach (var item in items)
                if (World.Get<ItemInWaitingGroupComponent>(item).GroupIndex == group.GroupIndex)
                    World.Add<ItemReadyForMatchingComponent>(item);
        }
    }

    bool Holds(Query members, int group)
    {
        foreach (var item in members)
            if (World.Get<ItemInWaitingGroupComponent>(item).GroupIndex == group)
                return true;
        return false;
    }
}
