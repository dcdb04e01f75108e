using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Entities;
using Cloudlift.Game.Match3;

namespace Cloudlift.Game.Tests.Match3;

/// Boards that no designer would draw, played by somebody who never waits: where mechanics meet, this finds what breaks.
public class WildBoardTests
{
    static readonly Cell[] Ways = [Cell.Up, Cell.Right, Cell.Down, Cell.Left];

    /// CLOUDLIFT_BOARDS=2000 plays more of them.
    [Fact]
    public void Any_board_comes_to_rest_with_nothing_left_to_do()
    {
        var boards = int.Parse(Environment.GetEnvironmentVariable("CLOUDLIFT_BOARDS") ?? "20");
        for (var seed = 1; seed <= boards; seed++)
            try { Play(seed); }
            catch (Exception failure) { throw new InvalidOperationException($"board {seed}: {failure.Message}", failure); }
    }

    static void Play(int seed)
    {
        var chance = new Random(seed);
        var level = Draw(chance);
        using var board = new TestBoard(level, seed) { IsMixed = true };
        board.RunToRest();
        for (var round = 0; round < 2; round++)
        {
            PlayHastily(board, chance, frames: 300);
            board.RunToRest();
            board.CheckPlaces();
            CheckThatAllIsDone(board);
        }

        // Won in the middle of everything.
        PlayHastily(board, chance, frames: 40);
        board.World.Create(new FinishStateComponent());
        board.World.Create(new BoosterRewardReadyComponent());
        board.World.Create(new MovesToBombsComponent(10));
        board.Run(3);
        board.World.Create(new BombAutoActivationComponent());
        for (var seconds = 0; seconds < 600 && !board.World.Query<BombAutoActivationComponent>().IsEmpty; seconds++)
            board.Run(1);
        Assert.True(board.World.Query<BombAutoActivationComponent>().IsEmpty, board.ToString());
        board.RunToRest();
        board.CheckPlaces();

        // Left in the middle of everything.
        PlayHastily(board, chance, frames: 40);
        board.Board.LifeTime.Destroy();
        board.Run(3);
        Assert.Empty(board.World.Query(Match.Everything).ToArray().Select(board.World.Describe));
        Assert.DoesNotContain(board.LogLines, line => line.Level == LogLevel.Error);
    }

    static void PlayHastily(TestBoard board, Random chance, int frames)
    {
        var places = board.Board.Matrix.Tiles.ToArray();
        var hand = board.World.System<InputProcessSystem>();
        for (; frames > 0; frames--)
        {
            var tile = places[chance.Next(places.Length)];
            switch (chance.Next(24))
            {
                case < 9: hand.AddSwipe(new(tile.Pos2IntX, tile.Pos2IntY), Ways[chance.Next(4)]); break;
                case 9: hand.AddClick(new(tile.Pos2IntX, tile.Pos2IntY)); break;
                case 10 when chance.Next(10) == 0: Pause(board, chance.Next(1, 20)); break;
            }
            // Some frames take longer, and in some no time passes.
            board.Board.Update(chance.Next(12) switch { 0 => 0.05f, 1 => 1 / 30f, 2 => 0, _ => TestBoard.Frame });
        }
    }

    static void Pause(TestBoard board, int frames)
    {
        board.Board.LifeTime.Pause();
        board.Step(frames);
        board.Board.LifeTime.Play();
    }

    /// No place waits for something that could come, and no line is left.
    static void CheckThatAllIsDone(TestBoard board)
    {
        var (world, places, walls) = (board.World, board.Board.Places, board.World.System<WallInfoSystem>());
        foreach (var source in world.Query(Match.All<PositionComponent, GravityComponent>().Any<FieldPlaceComponent, FieldEmitterComponent>().None<TelePortInComponent>()))
        {
            var (cell, fall) = (world.Get<PositionComponent>(source).Position, world.Get<GravityComponent>(source).Direction);
            var target = places[cell + fall];
            var hasItem = world.Has<FieldEmitterComponent>(source) || world.Has<ItemMovableComponent>(board[cell.X, cell.Y]);
            var mayFall = hasItem && places.IsPlaceEmpty(target) && !walls.WallBlocksLine(cell, fall)
                && (world.Has<FieldEmitterComponent>(source) || !world.Has<TelePortOutComponent>(target) && world.Get<MappingBaseComponent>(source).Down != cell);
            Assert.False(mayFall, $"nothing falls from {cell} towards {fall}\n{board}");
        }
        Assert.Empty(world.Query<CarpetComponent, FieldItemComponent>().ToArray().Select(world.Describe));
        foreach (var colour in board.Board.ItemTypes.Colours)
        {
            var cells = world.Query(Match.All<FieldItemComponent, ItemMatchingComponent, PositionComponent>().And(colour).None<MatchingBlockComponent>()).ToArray()
                .Select(item => world.Get<PositionComponent>(item).Position).ToHashSet();
            Assert.DoesNotContain(cells, cell => cells.Contains(cell + Cell.Up) && cells.Contains(cell + Cell.Up * 2));
            Assert.DoesNotContain(cells, cell => cells.Contains(cell + Cell.Right) && cells.Contains(cell + Cell.Right * 2));
        }
    }

    // ---- The level

    static LevelXml Draw(Random chance)
    {
        var level = new LevelXml { Source = "wild", LevelMoves = 5000, TileMapInfoScheme = { SizeX = 1, SizeY = 1 } };
        level.LevelGoals.Add(new() { ItemType = VisualTags.Cupid, Count = 99 });
        // Planes go there.
        foreach (var kind in new[] { VisualTags.Ice, VisualTags.Mist, VisualTags.Foam, VisualTags.Pearl, VisualTags.Bush, VisualTags.Tray, VisualTags.Vase, VisualTags.FlowerChip, VisualTags.Carpet, VisualTags.Lyre })
            if (chance.Next(4) == 0)
                level.LevelGoals.Add(new() { ItemType = kind, Count = 99 });
        for (var colour = 0; colour < chance.Next(3, 6); colour++)
            level.LevelCommonEmitters.Add(new() { ItemType = VisualTags.RedItem + colour, Amount = 100 });

        var size = new Cell(chance.Next(4, 9), chance.Next(4, 9));
        var gravities = Gravities(chance);
        var holes = chance.Next(3) * 8;
        var places = new Dictionary<Cell, Cell>();
        var carpets = Math.Max(0, chance.Next(6) - 3) * 5;
        for (var cell = Cell.Zero; cell.Y < size.Y; cell = cell.X < size.X - 1 ? cell + Cell.Right : new(0, cell.Y + 1))
            if (chance.Next(100) >= holes)
            {
                var fall = gravities[(cell.X < size.X / 2 ? 0 : 1) + (cell.Y < size.Y / 2 ? 0 : 2)];
                places[cell] = fall;
                level.LevelTiles.Add(new() { Pos2IntX = cell.X, Pos2IntY = cell.Y, GravX = fall.X, GravY = fall.Y });
                var piece = Piece(chance);
                level.LevelFieldItems.Add(new() { PosX = cell.X, PosY = cell.Y, ItemType = piece, Layer = piece == VisualTags.RandomColorItem ? 0 : chance.Next(3) });
                AddCovers(level, cell, chance);
                if (chance.Next(100) < carpets)
                    level.LevelFieldEffects.Add(new() { ItemType = VisualTags.Carpet, PosX = cell.X, PosY = cell.Y });
            }
        AddFrescos(level, places, chance);
        AddLargeItems(level, places, chance);

        var hasVases = chance.Next(3) == 0;
        foreach (var (cell, fall) in places)
        {
            // Some rows and columns are fed by nothing.
            if (!places.ContainsKey(cell - fall) && chance.Next(5) > 0)
                AddEmitter(level, cell - fall, fall, hasVases);
            if (hasVases && !places.ContainsKey(cell + fall))
                level.LevelVaseTargets.Add(new() { PosX = cell.X, PosY = cell.Y, GravX = fall.X, GravY = fall.Y });
        }
        if (hasVases)
            level.DropLimits.AddRange([new() { ItemType = VisualTags.Vase, MaxOnField = 3, Total = 20 }, new() { ItemType = VisualTags.Stone, MaxOnField = 3, Total = 20 }]);
        AddTeleports(level, places, chance);
        for (var walls = chance.Next(8); walls > 0; walls--)
        {
            var (x, y, isVertical) = (chance.Next(size.X), chance.Next(size.Y), chance.Next(2) == 0);
            level.LevelWalls.Add(new() { IsVertical = isVertical, PosIntX = x, PosIntY = y, EndIntX = isVertical ? x : x + 1, EndIntY = isVertical ? y + 1 : y, Layer = chance.Next(3) });
        }
        return level;
    }

    /// Of each quarter: mostly down, else side by side, round a corner, against each other, in a circle, or anyhow.
    static Cell[] Gravities(Random chance) => chance.Next(9) switch
    {
        0 => [Cell.Right, Cell.Left, Cell.Right, Cell.Left],
        1 => [Cell.Down, Cell.Right, Cell.Down, Cell.Right],
        2 => [Cell.Down, Cell.Up, Cell.Down, Cell.Up],
        3 => [Cell.Left, Cell.Left, Cell.Left, Cell.Left],
        4 => [Cell.Right, Cell.Up, Cell.Down, Cell.Left],
        5 => [Ways[chance.Next(4)], Ways[chance.Next(4)], Ways[chance.Next(4)], Ways[chance.Next(4)]],
        _ => [Cell.Down, Cell.Down, Cell.Down, Cell.Down],
    };

    static VisualTags Piece(Random chance) => chance.Next(30) switch
    {
        0 or 1 => VisualTags.Box,
        2 => VisualTags.Stone,
        3 => VisualTags.Bomb,
        4 => VisualTags.RocketVertical,
        5 => VisualTags.RocketHorizontal,
        6 => VisualTags.Boomerang,
        7 => VisualTags.Rainbow,
        8 => VisualTags.Cupid,
        9 => VisualTags.Pearl,
        10 => VisualTags.Foam,
        11 => VisualTags.FlowerBed,
        12 => VisualTags.Lyre,
        _ => VisualTags.RandomColorItem,
    };

    /// In place of what stands there: large obstacles and gift boxes.
    static void AddLargeItems(LevelXml level, Dictionary<Cell, Cell> places, Random chance)
    {
        var free = places.Keys.ToHashSet();
        foreach (var cell in places.Keys)
        {
            var kind = chance.Next(60) switch { 0 => VisualTags.Bush, 1 => VisualTags.Wheel, 2 => VisualTags.Tray, < 5 => VisualTags.GiftBox, _ => VisualTags.None };
            var cells = Enumerable.Range(0, kind == VisualTags.GiftBox ? 1 : Footprint.Parts).Select(part => Footprint.At(cell, part)).ToArray();
            if (kind == VisualTags.None || !cells.All(free.Contains))
                continue;
            free.ExceptWith(cells);
            level.LevelFieldItems.RemoveAll(item => item.ItemType != VisualTags.Mist && cells.Contains(new(item.PosX, item.PosY)));
            if (kind == VisualTags.GiftBox)
                level.GiftBoxes.Add(new() { PosX = cell.X, PosY = cell.Y, Layer = chance.Next(2), Area = chance.Next(4), GiftBoxDrop = [Gift(chance), Gift(chance)] });
            else if (kind == VisualTags.Tray)
                level.TrayItems.Add(new() { PosX = cell.X, PosY = cell.Y, TrayParts = [VisualTags.RedItem, VisualTags.GreenItem, VisualTags.BlueItem] });
            else
                level.LevelFieldItems.Add(new() { PosX = cell.X, PosY = cell.Y, ItemType = kind, Layer = chance.Next(3) });
        }
    }

    static GiftBoxDropScheme Gift(Random chance)
    {
        VisualTags[] gifts = [VisualTags.Bomb, VisualTags.RocketVertical, VisualTags.Boomerang, VisualTags.Rainbow, VisualTags.Ice, VisualTags.Rope, VisualTags.Sand];
        return new() { ItemType = gifts[chance.Next(gifts.Length)], AmountMin = 1, AmountMax = chance.Next(1, 5) };
    }

    /// Over the piece of a cell, now and then several on each other.
    static void AddCovers(LevelXml level, Cell cell, Random chance)
    {
        foreach (var cover in new[] { VisualTags.Ice, VisualTags.Rope, VisualTags.Sand, VisualTags.Mist })
            if (chance.Next(25) == 0)
                level.LevelFieldItems.Add(new() { PosX = cell.X, PosY = cell.Y, ItemType = cover, Layer = chance.Next(3) });
    }

    /// Pictures of one cell; the earth over them lies anywhere.
    static void AddFrescos(LevelXml level, Dictionary<Cell, Cell> places, Random chance)
    {
        if (chance.Next(3) > 0)
            return;
        level.LevelGoals.Add(new() { ItemType = VisualTags.Fresco, Count = 99 });
        foreach (var cell in places.Keys)
        {
            if (chance.Next(10) == 0)
                level.Fresco.Add(new() { Id = level.Fresco.Count + 1, IsRoot = true, PosX = cell.X, PosY = cell.Y });
            if (chance.Next(4) == 0)
                level.FrescoBlocker.Add(new() { Id = chance.Next(4), PosX = cell.X, PosY = cell.Y, Layer = chance.Next(3) });
        }
    }

    static void AddEmitter(LevelXml level, Cell cell, Cell fall, bool hasVases)
    {
        var emitter = new EmitterScheme { PosX = cell.X, PosY = cell.Y, GravX = fall.X, GravY = fall.Y };
        if (hasVases)
            emitter.EmitterItems.AddRange([.. level.LevelCommonEmitters.Select(row => new EmitterItemScheme { ItemType = row.ItemType, Amount = row.Amount }),
                new() { ItemType = VisualTags.Vase, Amount = 60 }, new() { ItemType = VisualTags.Stone, Amount = 60 }]);
        level.LevelEmitters.Add(emitter);
    }

    /// Also back to where things come from.
    static void AddTeleports(LevelXml level, Dictionary<Cell, Cell> places, Random chance)
    {
        var ends = places.Keys.ToArray();
        chance.Shuffle(ends);
        for (var i = 0; i + 1 < ends.Length && i < 6; i += 2)
        {
            var (entrance, exit, fallIn, fallOut) = (ends[i], ends[i + 1], places[ends[i]], places[ends[i + 1]]);
            level.LevelTeleports.Add(new() { Id = i, InX = entrance.X, InY = entrance.Y, GravInX = fallIn.X, GravInY = fallIn.Y, OutX = exit.X, OutY = exit.Y, GravOutX = fallOut.X, GravOutY = fallOut.Y });
        }
    }
}
