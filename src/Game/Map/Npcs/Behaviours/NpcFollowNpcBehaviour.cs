using System.Numerics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Mathematics;
using Cloudlift.Engine.Injection;
using Cloudlift.Game.Library;
using Cloudlift.Game.Map.Field;

namespace Cloudlift.Game.Map.Npcs;

/// Stays near somebody: sets out with them, and sees every two seconds whether it is still near enough.
/// Whoever is out of sight may come from anywhere, but nobody appears or vanishes before the player's eyes if there is a way.
sealed class NpcFollowNpcBehaviour : NpcBehaviourBase
{
    const float WaitingTime = 2, DelayOutOfSight = 0.7f;

    /// In cells; all within are looked through.
    const int Farthest = 20;

    [Inject] readonly OpenTilesController openTiles = null!;

    string whomToFollow = "";
    MapCell[] availableCells = [];
    NpcVisual? leader;
    ProlongedActionCommandBase? walk;
    bool isWalkWithLeader;
    float waitingCounter;

    public static Json CreateParams(string target, int minDistance, int maxDistance) =>
        Json.Parse($$"""{ "whomToFollow": "{{target}}", "minDistance": {{minDistance}}, "maxDistance": {{maxDistance}} }""");

    public override void ApplyParams(Json parameters)
    {
        whomToFollow = parameters["whomToFollow"].AsNodeText();
        availableCells = [.. HexagonExtensions.EnumerateHex(default, parameters["minDistance"].AsInt(0, Farthest), parameters["maxDistance"].AsInt(0, Farthest))];
    }

    public override void Reset() => waitingCounter = WaitingTime;

    protected override void Start()
    {
        leader = Hub[whomToFollow];
        leader.OnMovingStarted += SetOutWithLeader;
        if (leader.IsVisible && !IsNearEnough(leader.TileGridPosition))
            AppearNear(leader.TileGridPosition, leader.TileGridPosition);
    }

    public override void Deinit()
    {
        if (leader != null)
            leader.OnMovingStarted -= SetOutWithLeader;
    }

    protected override void Update(float delta)
    {
        if (walk is { IsRunning: true } || leader is { IsWalking: true } || !Hub.NpcExists(whomToFollow))
            return;
        waitingCounter += delta;
        if (waitingCounter < WaitingTime)
            return;
        waitingCounter = 0;
        // Whoever walks is followed to where they will be.
        var whom = Hub[whomToFollow];
        var target = ExplorationTilePosition.WorldToCell(whom.Destination);
        if (IsNearEnough(target) || GetFittingCells(target) is not { Count: > 0 } cells)
            return;
        var own = Npc.TileGridPosition;
        if ((FindWay(own, target) ?? LocomotionPathFinder.GetPath(own, cells, openTiles, _ => true)) is { } path)
            Walk(path, withLeader: false);
        else
            AppearNear(target, own);
    }

    void SetOutWithLeader(NpcVisual whom, IReadOnlyList<Vector2> way)
    {
        if (IsFrozen || !Npc.IsVisible)
            return;
        var goal = ExplorationTilePosition.WorldToCell(way[^1]);
        var start = Npc.TileGridPosition;
        var isOutOfSight = !IsInsideTheScreenRect(start);
        if (isOutOfSight && FindOutOfSight(ExplorationTilePosition.WorldToCell(way[0])) is { Count: > 0 } hidden)
            start = hidden[Npc.Stage.Random.Next(hidden.Count)];
        if (FindWay(start, goal) is { } path)
            Walk(path, withLeader: true, isOutOfSight ? DelayOutOfSight : 0);
    }

    /// To keep near never interrupts going along.
    void Walk(List<MapCell> path, bool withLeader, float delay = 0)
    {
        if (walk is { IsRunning: true } && isWalkWithLeader && !withLeader)
            return;
        var command = new MoveByPathCommand(path) { DelayBeforeStart = delay };
        if (Asked(Npc.MoveByPath(command, NpcLayer.Background)))
            (walk, isWalkWithLeader) = (command, withLeader);
    }

    void AppearNear(MapCell whom, MapCell nearest)
    {
        if (GetFittingCells(whom) is { Count: > 0 } cells)
            Asked(Npc.MoveImmediately(ExplorationTilePosition.CellCenterToWorld(cells.MinBy(cell => Vector2IntHelper.Distance(cell, nearest))),
                NpcLayer.Background));
    }

    bool IsNearEnough(MapCell target)
    {
        var own = Npc.TileGridPosition;
        return availableCells.Contains(new(own.X - target.X, own.Y - target.Y));
    }

    /// Open cells around the target, where one is seen if the target is.
    List<MapCell> GetFittingCells(MapCell target)
    {
        var isTargetSeen = IsInsideTheScreenRect(target);
        return [.. Hub.WithRoom(Around(target).Where(cell => !isTargetSeen || IsInsideTheScreenRect(cell)), Npc)];
    }

    List<MapCell> FindOutOfSight(MapCell target) => [.. Around(target).Where(cell => !IsInsideTheScreenRect(cell))];

    /// Not where they would arrive before the leader and stand in the way.
    IEnumerable<MapCell> Around(MapCell target) =>
        availableCells.Select(offset => new MapCell(target.X + offset.X, target.Y + offset.Y)).Where(cell => openTiles.TileIsOpen(cell) && !IsInTheWay(cell));

    bool IsInTheWay(MapCell cell)
    {
        var place = ExplorationTilePosition.CellCenterToWorld(cell);
        return Vector2.DistanceSquared(Npc.WorldPosition, place) < Vector2.DistanceSquared(Hub[whomToFollow].WorldPosition, place) && Hub[whomToFollow].WillPass(place);
    }

    /// Who finds no place that isn't behind somebody stays on this side of them.
    List<MapCell>? FindWay(MapCell from, MapCell target) =>
        Hub.Manners.FindWay(Npc, from, GetFittingCells(target)) ?? Hub.Manners.FindWay(Npc, from, [.. Around(target)]);

    bool IsInsideTheScreenRect(MapCell cell)
    {
        const float Border = 0.6f;
        return Camera.Main(Npc.Stage) is not { } camera
            || Rect.Around(camera.WorldRect.Centre, camera.ViewSize + new Vector2(2 * Border)).Contains(ExplorationTilePosition.CellCenterToWorld(cell));
    }
}
