/*
 * Finishes the loaded walls once the field and the preset items are there. Each gets its cell,
 * then its view is fixed in place and handed to the wall drawing, which joins it to its
 * neighbours.
 */
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Gives the walls their cells, from which on they block, and their pictures.
public sealed class WallsInitSystem : BoardInitSystem<WallsInitFinished>
{
    Query walls = null!;

    protected override void Created()
    {
        base.Created();
        Require<FieldInited>();
        Require<PresetItemsInited>();
        walls = Find(Match.All<WallComponent, WorldPositionComponent>().None<PositionComponent>());
    }

    protected override void Build()
    {
        foreach (var entity in walls)
        {
            var wall = World.Get<WallComponent>(entity);
            // This also takes the wall out of the query above, so it is not built twice.
            World.Add(entity, new PositionComponent(wall.StartPosition));
            var view = Board.Views[entity];
            view.FixPosition(World.Get<WorldPositionComponent>(entity).Value);
            Board.Views.Walls.AddWall(wall, view);
        }
    }
}
