/*
 * Turns each vase target of the level into an entity with a cell and a gravity, and adds its
 * fixture to the view. CollectDonutSystem later reads these entities as exits.
 */
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// The cells at which vases leave the board.
static class VaseCollectorLoadController
{
    public static void ConvertCollectorItems(Board board, LevelXml level)
    {
        foreach (var collector in level.LevelVaseTargets)
        {
            var entity = board.Factory.CreateCoreTransform(ComponentType.Of<DonutTargetComponent>(), new Cell(collector.PosX, collector.PosY));
            // The way out, along which CollectDonutSystem looks for a wall.
            var gravity = new Cell(collector.GravX, collector.GravY);
            board.World.Add(entity, new GravityComponent(gravity));
            board.Views.Fixtures.Add(Fixture.VaseCollector, board.World.Get<WorldPositionComponent>(entity).Value, gravity);
        }
    }
}
