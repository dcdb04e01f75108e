using System.Numerics;
using Cloudlift.Engine.Mathematics;
using Cloudlift.Game.Map.Field;
using static Cloudlift.Game.Map.Npcs.NpcCourse;

namespace Cloudlift.Game.Map.Npcs;

/// How people share the ground: whom one walks round, lets pass, or makes room for.
sealed class NpcManners(NpcHub hub, List<NpcVisual> everybody, OpenTilesController openTiles, FootBridges bridges)
{
    /// Somebody else stands there, or soon will.
    public bool IsTaken(Vector2 place, NpcVisual npc)
    {
        const float Around = 0.4f;
        foreach (var other in everybody)
            if (other.TakesRoom && other != npc && Vector2.DistanceSquared(other.Destination, place) < Around * Around)
                return true;
        return false;
    }

    /// To the nearest of these places, round everybody. None: somebody stands before all of them.
    public List<MapCell>? FindWay(NpcVisual npc, MapCell from, IReadOnlyList<MapCell> places) =>
        LocomotionPathFinder.GetPath(from, places, openTiles, cell => !IsTaken(ExplorationTilePosition.CellCenterToWorld(cell), npc));

    /// How fast somebody may go on who has others before them: 0 lets them pass where ways cross or only one can go, and nobody treads
    /// on the heels of who goes the same way. None: nobody is there. The leader goes first, and then everybody in their order.
    public float? GoesFirst(NpcVisual npc, Vector2 way)
    {
        const float Apart = 0.62f, Behind = 0.75f, Seen = 3;
        way = Vector2.Normalize(way);
        var ahead = npc.WorldPosition + way * Apart;
        var isBeforeGap = openTiles.IsGap(ExplorationTilePosition.WorldToCell(ahead)) && !openTiles.IsGap(npc.TileGridPosition);
        foreach (var other in everybody)
        {
            var there = other.WorldPosition - npc.WorldPosition;
            if (there.LengthSquared() > Seen * Seen || other is not { TakesRoom: true, IsWalking: true, IsWaiting: false } || !GivesWay(npc, other))
                continue;
            var isSameWay = Vector2.Dot(Vector2.Normalize(other.Destination - other.WorldPosition + new Vector2(0.001f)), way) > 0.5f;
            if (isBeforeGap && !isSameWay && other.WillPass(ahead))
                return 0;
            if (there.LengthSquared() < Apart * Apart && Vector2.Dot(there, way) > 0)
                return isSameWay ? Behind : 0;
        }
        return null;
    }

    /// How far somebody goes aside for who would run into them within a moment. Whoever has to give way does most of it;
    /// the other helps where there isn't enough ground.
    public Vector2 RoomFor(NpcVisual npc)
    {
        const float Room = 0.62f, Least = 0.42f, Foresight = 0.75f, Far = 2.5f;
        var (most, wanted) = (0f, Vector2.Zero);
        if (npc is { IsWalking: false, IsAtLeisure: false } or { IsAsleep: true })
            return wanted;
        foreach (var other in everybody)
        {
            if (other == npc || !other.TakesRoom || !npc.IsWalking && !other.IsWalking || Vector2.DistanceSquared(npc.WorldPosition, other.WorldPosition) > Far * Far)
                continue;
            // Who gives way looks at the other's way, and the other at what comes of it: so they don't dance before each other.
            var isFirst = GivesWay(other, npc);
            var (miss, approach) = NearestMoment(npc, other, isFirst ? Foresight / 2 : Foresight, isFirst ? other.SeenPosition - other.WorldPosition : default);
            var room = isFirst ? Least : Room;
            if (room - miss.Length() <= most)
                continue;
            most = room - miss.Length();
            var gone = OnGround(npc.SeenPosition - npc.WorldPosition);
            var isStraight = miss.Length() < 0.2f;
            // Who comes straight at them may pass on either side: they keep to the one to which they have begun to go.
            var side = isStraight ? SideOf(approach, gone + miss) : Vector2.Normalize(miss);
            var wish = side * (room - Vector2.Dot(miss, side));
            wanted = Free(npc, wish) ?? (isStraight && gone.Length() < 0.1f ? Free(npc, -side * (room + Vector2.Dot(miss, side))) : null)
                ?? Free(npc, wish * 0.75f) ?? Free(npc, wish / 2) ?? Free(npc, wish / 4) ?? default;
        }
        return wanted;
    }

    /// Both go on as they mean to: from the other to them on the ground when they are nearest, and how that changes until then and after.
    static (Vector2 Miss, Vector2 Change) NearestMoment(NpcVisual npc, NpcVisual other, float foresight, Vector2 othersAside)
    {
        const int Steps = 5;
        var first = OnGround(npc.WorldPosition - other.WorldPosition - othersAside);
        var (nearest, last) = (first, first);
        for (var i = 1; i <= Steps; i++)
        {
            var next = OnGround(npc.PlaceIn(foresight / Steps * i) - other.PlaceIn(foresight / Steps * i) - othersAside);
            if (NearestToZero(last, next) is var at && at.LengthSquared() < nearest.LengthSquared())
                nearest = at;
            last = next;
        }
        return (nearest, last - first);
    }

    /// Across the way of who approaches.
    static Vector2 SideOf(Vector2 approach, Vector2 towards)
    {
        var side = Vector2.Normalize(new(-approach.Y, approach.X + 0.0001f));
        return Vector2.Dot(side, towards) < 0 ? -side : side;
    }

    /// None where there is no ground to stand on.
    Vector2? Free(NpcVisual npc, Vector2 onGround)
    {
        const float Edge = 1.2f;
        var aside = OnScreen(onGround);
        return openTiles.TileIsOpen(ExplorationTilePosition.WorldToCell(npc.WorldPosition + aside * Edge)) && !bridges.IsOver(npc.WorldPosition + aside) ? aside : null;
    }

    /// Who is at work or asleep goes aside for nobody, the leader only for them; who walks goes before who stands about.
    bool GivesWay(NpcVisual npc, NpcVisual other) =>
        npc != other && (Rank(npc) - Rank(other) is var ahead and not 0 ? ahead < 0 : npc.Number > other.Number);

    int Rank(NpcVisual npc) => npc switch
    {
        { IsWalking: false, IsAtLeisure: false } or { IsAsleep: true } => 4,
        _ when npc == hub.Leader => 3,
        { IsWalking: true, IsWaiting: false } => 2,
        { IsWalking: true } => 1,
        _ => 0,
    };
}
