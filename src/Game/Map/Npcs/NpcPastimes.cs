using System.Numerics;
using Cloudlift.Engine.Chance;
using Cloudlift.Engine.Mathematics;
using Cloudlift.Game.Map.Field;
using static Cloudlift.Game.Map.Npcs.NpcCourse;

namespace Cloudlift.Game.Map.Npcs;

/// What people do while nobody wants anything of them: look about, greet who passes, have a word with who stands near,
/// sit down for a while, and stretch their legs around the place where they belong. Anything else comes before it.
sealed class NpcPastimes(NpcHub hub, OpenTilesController openTiles, RandomHelper random)
{
    const float Earliest = 3, Latest = 9, LongestFromBehind = 1.5f, Hearing = 1.7f, Greeting = 2.2f;

    readonly Dictionary<NpcVisual, double> due = [];
    double roomDue;

    /// After a scene or a talk nobody does at once what was due in the meantime: they stay as one saw them last, for a moment.
    public void BeginAnew() => due.Clear();

    public void Update(double now)
    {
        var looksForRoom = now >= roomDue;
        if (looksForRoom)
            roomDue = now + 0.4;
        for (var i = 0; i < hub.Everybody.Count; i++)
        {
            var npc = hub.Everybody[i];
            if (looksForRoom && IsCrowdedOut(npc))
                MakeRoom(npc);
            if (npc.IsInStory) // and when that is over they stay for a moment: somebody may want a word with them
                due.Remove(npc);
            if (!npc.IsVisible || !npc.IsIdle)
                continue;
            if (due.TryGetValue(npc, out var at) && now < at)
            {
                if (npc.LooksAway)
                    due[npc] = Math.Min(at, now + LongestFromBehind);
                continue;
            }
            if (due.ContainsKey(npc))
                Pass(npc, now);
            // Who is waiting for the player's word doesn't look bored at once.
            due[npc] = now + (npc == hub.Leader ? 2 : 1) * (Earliest + random.NextFloat() * (Latest - Earliest));
        }
    }

    /// Who leads the others may stand wherever the player wants, and comes through wherever one can't step aside.
    bool IsCrowdedOut(NpcVisual npc)
    {
        const float Near = 3;
        if (hub.Leader is not { IsVisible: true } leader || leader == npc)
            return false;
        return npc.IsAtLeisure && NpcHub.IsInFront(npc.WorldPosition, leader.Destination)
            || (npc.IsAtLeisure || npc.IsWaiting) && openTiles.IsGap(npc.TileGridPosition) && Vector2.DistanceSquared(npc.WorldPosition, leader.WorldPosition) < Near * Near && leader.WillPass(npc.WorldPosition);
    }

    /// Away from the leader, not past them.
    void MakeRoom(NpcVisual npc)
    {
        var (own, leader) = (npc.TileGridPosition, hub.Leader!.WorldPosition);
        var apart = hub.Leader.IsWalking ? Vector2.DistanceSquared(npc.WorldPosition, leader) : 0;
        MapCell[] places = [.. HexagonExtensions.EnumerateHex(own, 1, 3).Where(cell => IsGoodPlace(cell, npc) && Vector2.DistanceSquared(ExplorationTilePosition.CellCenterToWorld(cell), leader) > apart)];
        if (hub.Manners.FindWay(npc, own, places) is { } way)
            npc.MoveByPath(new(way), NpcLayer.Background);
    }

    bool IsGoodPlace(MapCell cell, NpcVisual npc) => openTiles.TileIsOpen(cell) && hub.HasRoom(cell, npc)
        && hub.Leader?.WillPass(ExplorationTilePosition.CellCenterToWorld(cell)) != true;

    void Pass(NpcVisual npc, double now)
    {
        if (Near(npc, Greeting, other => other.IsWalking) is { } passing)
            npc.ShowAnimation(new ShowAnimationAndRotateToCommand(StandardAnimations.BackpackBounce, passing.WorldPosition), NpcLayer.Background);
        else if (npc.LooksAway)
            LookAbout(npc);
        else if (random.Next(3) == 0 && Near(npc, Hearing, other => other.IsIdle) is { } neighbour)
        {
            npc.ShowAnimation(new ShowAnimationAndRotateToCommand(StandardAnimations.StartTalk, neighbour.WorldPosition), NpcLayer.Background);
            neighbour.Rotate(new(Direction(npc.WorldPosition - neighbour.WorldPosition)), NpcLayer.Background);
            due[neighbour] = now + 1.3; // and then it is their turn to say something
        }
        else if (random.Next(3) == 0 && npc.Home is { } home && Vector2IntHelper.GetAdjacentXY(home)
            .Append(home).Where(cell => IsGoodPlace(cell, npc)).ToArray() is { Length: > 0 } around)
            npc.MoveByTile(new(around[random.Next(around.Length)]), NpcLayer.Background);
        else if (random.Next(4) == 0)
            npc.ShowAnimation(new(StandardAnimations.Sit), NpcLayer.Background);
        else
            LookAbout(npc);
    }

    /// Towards the eye, to the other side.
    void LookAbout(NpcVisual npc) => npc.Rotate(new((npc.LooksRight ? 200 : 330) + random.Next(10), 400), NpcLayer.Background);

    NpcVisual? Near(NpcVisual npc, float distance, Func<NpcVisual, bool> isSo) =>
        hub.Everybody.FirstOrDefault(other => other != npc && other.IsVisible && isSo(other)
            && Vector2.Distance(other.WorldPosition, npc.WorldPosition) < distance);
}
