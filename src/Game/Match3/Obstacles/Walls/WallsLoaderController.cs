/*
 * Creates an entity for each wall of the level, with its place, layers, kind and pooled view. It
 * gives no PositionComponent, so WallAreaCheckSystem cannot reach a wall until WallsInitSystem
 * adds one.
 */
using System.Numerics;
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// The walls between cells.
static class WallsLoaderController
{
    const float Depth = 20;

    public static void ConvertWallItems(Board board, LevelXml level)
    {
        foreach (var scheme in level.LevelWalls)
        {
            var wall = new WallComponent(scheme.IsVertical, new(scheme.PosIntX, scheme.PosIntY), new(scheme.EndIntX, scheme.EndIntY));
            var position = new Vector3(board.Positions.GetBottomLeftPosition(wall.StartPosition), Depth);
            // The level counts layers from zero: 0 there means one layer here.
            var layers = scheme.Layer + 1;
            var tag = wall.IsVertical ? VisualTags.WallVertical : VisualTags.WallHorizontal;

            var entity = board.World.Create(new WorldPositionComponent(position), new LayerComponent(layers), wall, new ObstacleItemComponent());
            board.World.Add<SeenItemComponent>(entity);
            // Adds the component of the wall's direction, beside the WallComponent that both
            // directions share.
            board.World.Add(entity, board.Kinds.Of(tag).Type!);
            board.Views.Items.GetItemFromPool(tag, position, entity, layers);
        }
        if (level.LevelWalls.Count > 0)
            board.ItemTypes.AddTypeToGroup(ComponentType.Of<ObstacleItemComponent>(), ComponentType.Of<WallComponent>());
    }
}
