/*
 * Finds cells that free vases or let them fall. FindTargets first takes the cells of effects that
 * lie over a vase, and only if these are fewer than the planes does AddPaths follow the fall of
 * each vase and add the valid cells on the way. Those are sorted into blockers, plain cells and
 * bombs, in that order. The lists and the path set are fields reused by each search, so they are
 * cleared before they are filled.
 */
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Clears the way for vases: first what holds a vase itself, then what lies where it is going to fall, obstacles before
/// colours, and bombs last.
public sealed class PlaneVaseMarkSystem : BasePlaneSearchSystem
{
    readonly HashSet<Cell> path = [];
    PlaneTargets valid = null!, underVases = null!, blockers = null!, unwanted = null!;
    Query vases = null!, effects = null!, obstacles = null!, bombs = null!;
    PlaneWheels wheels = null!;

    protected override void Created()
    {
        base.Created();
        RequireGoal<DonutItemComponent>();
        vases = Require(Match.All<DonutItemComponent, PositionComponent>().None<CollectHandlerComponent, SwipeToComponent, ItemMovingComponent>());
        effects = Find(Match.All<EffectItemComponent, AccessibleComponent, PositionComponent, LowLevelItemComponent>()
            .None<CollectHandlerComponent, ItemBlockMoveComponent>());
        var atRest = Match.All<FieldItemComponent, AccessibleComponent, PositionComponent>()
            .None<CollectHandlerComponent, ItemMovingComponent, SwipeToComponent, ItemBlockMoveComponent>();
        obstacles = Find(atRest.And<LayerComponent>().Any<BoxItemComponent, GiftBoxComponent, EffectItemComponent>());
        bombs = Find(atRest.And<BombTypeComponent>());
        wheels = new PlaneWheels(World);
        (valid, underVases, blockers, unwanted) = (NewTargets(), NewTargets(), NewTargets(), NewTargets());
    }

    protected override void FindTargets(PlaneTargets targets)
    {
        foreach (var effect in effects)
            if (IsVase(World.Get<LowLevelItemComponent>(effect).Value))
                targets.Add(World.Get<PositionComponent>(effect).Position);
        if (targets.Count < Planes.Count)
            AddPaths(targets);
    }

    bool IsVase(Entity item) => World.Has<DonutItemComponent>(item) && !World.Has<CollectHandlerComponent>(item);

    /// <summary>
    /// Runs after the effects, so whatever it adds ranks below them.
    /// </summary>
    void AddPaths(PlaneTargets targets)
    {
        valid.Clear();
        underVases.Clear();
        blockers.Clear();
        GetValidPositions(valid, includeEmpty: false);
        foreach (var vase in vases)
        {
            // The loop goes over valid rather than path, because path is a set without an order. A
            // cell below two vases enters underVases twice, and so can be given to two planes.
            FollowFall(World.Get<PositionComponent>(vase).Position);
            foreach (var cell in valid)
                if (path.Contains(cell))
                    underVases.Add(cell);
        }

        // Needs underVases complete, since only wheel parts on those cells count. From here on
        // blockers serves just as a set; the order of the targets comes from underVases.
        wheels.GetWheelPositions(blockers, within: underVases);
        foreach (var item in obstacles)
            blockers.Add(World.Get<PositionComponent>(item).Position);
        foreach (var cell in underVases)
            if (blockers.Contains(cell))
                targets.Add(cell);

        // Bombs wait for the player, unless there is nothing else.
        unwanted.Clear();
        // Bomb cells are gathered before the plain ones are added, so that the next loop can leave
        // them out.
        foreach (var bomb in bombs)
            if (World.Get<PositionComponent>(bomb).Position is var cell && underVases.Contains(cell))
                unwanted.Add(cell);
        foreach (var cell in underVases)
            if (!blockers.Contains(cell) && !unwanted.Contains(cell))
                targets.Add(cell);
        targets.Add(unwanted);
    }

    /// The cells through which something falls from here, teleports included.
    void FollowFall(Cell from)
    {
        // The starting cell is not part of the path unless a circle leads back to it. With links
        // from A to B and from B to C, and nothing on the board below C, the path is B and C. The
        // board check comes before Add, so no cell outside the board gets in, and Add returns
        // false on a cell already seen, which ends a circle.
        path.Clear();
        // Teleports can lead in a circle.
        while (World.TryGet<MappingBaseComponent>(Board.Places[from], out var links) && Board.Places.Contains(links.Down) && path.Add(links.Down))
            from = links.Down;
    }
}
