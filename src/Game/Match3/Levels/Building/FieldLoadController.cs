using System.Numerics;
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3.Levels;

/// The places of the board and where they lie in the world.
static class FieldLoadController
{
    public static void ConvertField(Board board, LevelXml level)
    {
        board.InitFlags.AddToCollection<FieldInited>();
        var map = level.TileMapInfoScheme;
        board.Positions.ZeroCell = new Vector2(map.ZeroX, map.ZeroY);
        board.Positions.CellSize = new Vector2(map.SizeX, map.SizeY);
        // A rocket would never leave a board without a size, and nothing ever falls as far as an absurd one.
        if (map is not { SizeX: > 0 and < 10, SizeY: > 0 and < 10 })
        {
            Log.Error($"{level.Place(map)}: TileMapInfo has cells of {map.SizeX} by {map.SizeY}; they are 1 by 1");
            board.Positions.CellSize = Vector2.One;
        }
        board.LifeTime.Init();

        foreach (var tile in board.Matrix.Tiles)
        {
            var place = board.Factory.CreateCoreTransform(ComponentType.Of<FieldPlaceComponent>(), new Cell(tile.Pos2IntX, tile.Pos2IntY));
            board.World.Add(place, new GravityComponent(new Cell(tile.GravX, tile.GravY)));
            board.World.Add(place, new BoosterSpawnFlagComponent((BoosterSpawnFlags)tile.Booster));
            board.Places.UpdatePlaceInfo(place, isEmpty: true);
        }

        board.Camera.InitCamera(level.FrameScheme);
        board.World.Create(new FieldInited());
        board.World.Create(new FieldInitedPermanent());
    }
}
