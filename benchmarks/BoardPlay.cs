using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Chance;
using Cloudlift.Engine.Entities;
using Cloudlift.Game.Match3;
using Cloudlift.Game.Match3.Levels;

namespace Cloudlift.Benchmarks;

/// Frames of a board of 9 x 9 with all its systems. Wanted: at most 0.1 ms at rest, without a byte allocated,
/// and at most 0.25 ms in a cascade.
static class BoardPlay
{
    const float Frame = 1 / 60f;

    public static void Run()
    {
        var board = Start();
        for (var i = 0; i < 600; i++)
            board.Update(Frame);
        Measure.Run("a frame at rest", () => board.Update(Frame), 10_000);

        // Some obstacles keep all items ready.
        var items = board.World.Query<FieldItemComponent, PositionComponent>();
        Measure.Run("the same while every item is looked at for matches", () => board.Update(Frame), 10_000, before: () =>
        {
            foreach (var item in items)
                board.World.Add<ItemReadyForMatchingComponent>(item);
        });

        // A hole in a column twice a second.
        var random = new Random(1);
        Measure.Run("a frame of a cascade", () => board.Update(Frame), 20_000, before: () =>
        {
            if (board.World.Frame % 30 != 0)
                return;
            var cell = board.World.Get<PositionComponent>(items.ToArray()[random.Next(items.Count)]).Position;
            foreach (var item in items)
                if (board.World.Get<PositionComponent>(item).Position.X == cell.X && Math.Abs(board.World.Get<PositionComponent>(item).Position.Y - cell.Y) < 3)
                    board.World.Add(item, board.CollectDelays.WithShortDelay);
        });
    }

    static Board Start()
    {
        var level = new LevelXml { Source = "benchmark", LevelMoves = 30, TileMapInfoScheme = { SizeX = 1, SizeY = 1 } };
        level.LevelGoals.Add(new() { ItemType = VisualTags.Cupid, Count = 99 });
        for (var kind = VisualTags.RedItem; kind <= VisualTags.VioletItem; kind++)
            level.LevelCommonEmitters.Add(new() { ItemType = kind, Amount = 100 });
        for (var x = 0; x < 9; x++)
        {
            level.LevelEmitters.Add(new() { PosX = x, PosY = 9 });
            for (var y = 0; y < 9; y++)
            {
                level.LevelTiles.Add(new() { Pos2IntX = x, Pos2IntY = y });
                level.LevelFieldItems.Add(new() { ItemType = VisualTags.RandomColorItem, PosX = x, PosY = y });
            }
        }
        var random = new RandomHelper();
        random.Restart(1);
        var board = new Board(TuningFile.Read(Folder.Content()), random);
        LevelBuilder.InitLevel(board, level);
        for (var i = 0; i < 20; i++)
            board.Update(Frame);
        board.Camera.ShowFields();
        var touch = board.World.System<TouchControlSystem>();
        (touch.InputEnabled, touch.FirstIdle) = (true, false);
        board.LifeTime.Play();
        return board;
    }
}
