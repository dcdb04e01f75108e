/*
 * Checks levels that are cut into frames, parts of one large board that are played one after
 * another. Stack cuts a board into frames of equal height from the top down, while some tests list
 * the frames themselves, once side by side. ActiveFrameComponent tells which frame is in play,
 * with Ids that count from 0, and the level moves on when a frame has nothing left to do for the
 * goals. Play follows the game's own hints to the end of a level and returns the frames it saw.
 * The other tests make a few moves or none and compare what lies inside the frame with what lies
 * outside.
 */
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Entities;
using Cloudlift.Game.Match3;

namespace Cloudlift.Game.Tests.Match3;

/// Levels of several frames, the first one on top. Every frame has five rows here.
public class FrameTests
{
    const int Rows = 5;

    [Theory]
    [InlineData("S", VisualTags.Stone)]
    [InlineData("V", VisualTags.Vase)]
    [InlineData("P%", VisualTags.Pearl)]
    [InlineData("r%2", VisualTags.Ice)]
    [InlineData("g~2", VisualTags.Mist)]
    [InlineData("F", VisualTags.Foam)]
    [InlineData("C2", VisualTags.Cupid)]
    [InlineData("X2", VisualTags.Box)]
    [InlineData("E2", VisualTags.Fresco)]
    [InlineData("?,", VisualTags.Carpet)]
    public void A_level_is_played_frame_after_frame_to_its_end(string thing, VisualTags goal)
    {
        // The blank last line ends the picture with a line break. Without it, frame + frame would
        // run the last row of one into the first row of the other.
        var frame = $"""
            ? ? ? ? ? ?
            ? ? ? ? ? ?
            ? ? ? {thing} ? ?
            ? X ? ? ? ?
            ? ? ? ? ? ?

            """;
        using var board = new TestBoard(frame + frame, level =>
        {
            Stack(level);
            // Play throws when the level is lost, so there have to be plenty of moves.
            level.LevelMoves = 500;
            // Vases need a way out, so each of the six columns gets a target in the bottom row.
            // GravY = -1 points down, as y counts upwards.
            if (goal == VisualTags.Vase)
                for (var x = 0; x < 6; x++)
                    level.LevelVaseTargets.Add(new() { PosX = x, PosY = 0, GravY = -1 });
            // Each cover gets a fresco of its own at the same place and with the same Id. Count is
            // read before Add, so the two Ids are 1 and 2.
            if (goal == VisualTags.Fresco)
                foreach (var cover in level.FrescoBlocker)
                    level.Fresco.Add(new() { Id = cover.Id = level.Fresco.Count + 1, IsRoot = true, PosX = cover.PosX, PosY = cover.PosY });
            // The thing stands once in each frame, so a count of 2 cannot be reached without
            // playing both.
            level.LevelGoals.Add(new() { ItemType = goal, Count = 2 });
        }) { IsMixed = true };
        Assert.Equal([0, 1], Play(board));
    }

    [Fact]
    public void What_is_left_in_a_frame_without_goals_is_cleared_whole()
    {
        using var board = new TestBoard("""
            X3 F S2 r # # # # #
            L2 B y~3 r U3 # W # E3
            r%3 b& g: X~2 # # b b Q
            r F~ b%2 L~ # # b X b%
            r g r b C b r b g
            b r b r g b g r b
            r g r r b g r b g
            b r b r g b g r b
            """, level =>
        {
            // Eight rows give frame 0 from y = 4 and frame 1 from y = 0. The cupid that the goal
            // wants stands at y = 3, in frame 1, so frame 0 is cleared and left without a single
            // move.
            Stack(level, 4);
            level.TrayItems.Add(new() { PosX = 4, PosY = 4, TrayParts = [VisualTags.RedItem, VisualTags.BlueItem] });
            level.GiftBoxes.Add(new() { PosX = 6, PosY = 5, Layer = 1, Area = 9, GiftBoxDrop = [new() { ItemType = VisualTags.Bomb, AmountMin = 2, AmountMax = 2 }] });
            level.LevelGoals.Add(new() { ItemType = VisualTags.Cupid, Count = 1 });
        });
        board.Run(10);
        Assert.Equal(1, board.World.Single<ActiveFrameComponent>().Id);
        // Boxes, chains, mist, bushes, wheels and gift boxes are gone, whatever they had left. Stones and ice fall on, and a flower bed never goes.
        var standing = board.World.Query(Match.All<LayerComponent, PositionComponent>().Any<ObstacleItemComponent, FieldTopEffectComponent, EffectItemComponent>().None<ItemMovableComponent>())
            .ToArray().Where(item => board.World.Get<PositionComponent>(item).Position.Y >= 4);
        Assert.All(standing, item => Assert.True(board.World.Has<FlowerBedItemComponent>(item), board.ToString()));
        Assert.DoesNotContain(board.LogLines, line => line.Level == LogLevel.Error);
    }

    [Fact]
    public void Only_the_frame_is_in_play_and_so_is_what_comes_to_rest_there_last()
    {
        using var board = new TestBoard("""
            g% b c y b v y g
            r r g B c y r v
            y g r c y b g c
            r g y y g C y r
            r y b g r g r b
            b y g b r b g r
            """, level =>
        {
            Stack(level, 3);
            // Without emitters no new pieces come in from above.
            level.LevelEmitters.Clear();
            level.LevelGoals.AddRange([new() { ItemType = VisualTags.Cupid, Count = 1 }, new() { ItemType = VisualTags.Ice, Count = 1 }]);
        });
        // In the next frame, where it would match.
        board.Swipe(0, 0, Cell.Up);
        board.Run(1);
        // The swipe was at y = 0, below the frame that begins at y = 3, so it is refused and costs
        // nothing.
        Assert.Equal(30, board.MovesLeft);
        // The flower bed beside it throws its flowers when everything else rests.
        board.Swipe(2, 3, Cell.Up);
        // The r has gone up from (2, 3) and made r r r in the row above, right beside the flower
        // bed at (3, 4).
        board.Run(5);
        Assert.Equal(29, board.MovesLeft);
        Assert.False(board.World.Query<FlowerChipItemComponent, PositionComponent>().IsEmpty);
        // Comparing the two truth values checks both directions: what lies at y = 3 or higher must
        // be accessible, and what lies below must not be.
        Assert.All(board.World.Query<FieldItemComponent, PositionComponent>().ToArray(), item =>
            Assert.Equal(board.World.Get<PositionComponent>(item).Position.Y >= 3, board.World.Has<AccessibleComponent>(item)));
    }

    [Fact]
    public void A_goal_piece_of_the_next_frame_stays_there()
    {
        using var board = new TestBoard("C C C g%2 b y / r b r b r y / C r b~ C g b", level =>
        {
            level.LevelGoals.AddRange([new() { ItemType = VisualTags.Ice, Count = 1 }, new() { ItemType = VisualTags.Mist, Count = 1 }]);
            (level.FrameScheme.SizeX, level.FrameScheme.SizeY) = (3, 3);
            // These frames stand side by side: columns 0 to 2 first, then columns 3 to 5.
            level.FrameScheme.Frames.AddRange([new() { PosX = 0 }, new() { PosX = 3 }]);
        });
        board.Run(2);
        // The r goes up and makes r r r in the middle row, next to the cupids and to the mist,
        // which is what the goals want from this frame.
        board.Swipe(1, 0, Cell.Up);
        board.Run(10);
        Assert.Equal(1, board.World.Single<ActiveFrameComponent>().Id);
        // The ice in column 3 counts for a goal too, but it must keep both layers, since it
        // belongs to the next frame.
        board.Expect(". . . g%2 b y / . . . b r y / . b b C g b");
    }

    /// By the moves that the game would hint. The frames that it sees.
    static List<int> Play(TestBoard board)
    {
        var (adapter, isOver, frames) = (new M3TestAdapter(board.Board), false, new List<int>());
        // The callback ends the loop below on a victory. On a loss it throws, so that the failure
        // shows the board.
        board.Board.Mission.OnMissionComplete += (isVictory, _) => isOver = isVictory ? true : throw new InvalidOperationException($"lost:\n{board}");
        // 60 * 60 * 60 = 216000 steps are an hour at 60 frames a second.
        for (var left = 60 * 60 * 60; !isOver; left--)
        {
            Assert.True(left > 0, $"still in frame {string.Join(", ", frames)} after an hour, {board.MovesLeft} moves left:\n{board}");
            board.Step();
            // When no single frame is being played, TrySingle fails and the step is passed over.
            // Each Id is noted once, in the order in which the frames were first seen.
            if (board.World.Query(Frames.Playing).TrySingle(out var active) && board.World.Get<ActiveFrameComponent>(active).Id is var frame && !frames.Contains(frame))
                frames.Add(frame);
            if (adapter.CanMakeTurn && !board.World.Query<HintCountdownComponent>().IsEmpty)
                adapter.MakeHintedMove();
        }
        Assert.DoesNotContain(board.LogLines, line => line.Level == LogLevel.Error);
        return frames;
    }

    static void Stack(LevelXml level, int rows = Rows)
    {
        TestBoard.Refill(level);
        (level.FrameScheme.SizeX, level.FrameScheme.SizeY) = (1 + level.LevelTiles.Max(tile => tile.Pos2IntX), rows);
        // Ten rows in frames of five give y = 5 and then y = 0, so the top frame gets Id 0. Rows
        // at the bottom that do not fill a whole frame would get none.
        for (var y = level.LevelTiles.Max(tile => tile.Pos2IntY) + 1 - rows; y >= 0; y -= rows)
            level.FrameScheme.Frames.Add(new() { PosY = y });
    }

    [Fact]
    public void A_tap_on_a_bomb_in_a_room_that_is_being_left_costs_no_move()
    {
        using var board = new TestBoard("""
            g b y r b y
            r g O c y r
            y g r X y b
            r g y y g r
            r y b g r g
            b y g C r b
            """, level =>
        {
            (level.FrameScheme.SizeX, level.FrameScheme.SizeY) = (6, 3);
            level.FrameScheme.Frames.AddRange([new() { PosY = 3 }, new() { PosY = 0 }]);
            level.LevelGoals.Add(new() { ItemType = VisualTags.Cupid, Count = 1 });
        });
        // The only goal is the cupid at y = 0, so the upper frame is left at once. The loop waits
        // for the moment when input is locked, and the check after it tells that from running out
        // of steps.
        for (var left = 600; board.World.System<TouchControlSystem>().InputEnabled && left > 0; left--)
            board.Step();
        Assert.False(board.World.System<TouchControlSystem>().InputEnabled);
        // This is the bomb in the upper frame. Had the tap counted, it would have cost one of the
        // 30 moves.
        board.Tap(2, 4);
        board.Run(1);
        Assert.Equal(30, board.MovesLeft);
    }
}
