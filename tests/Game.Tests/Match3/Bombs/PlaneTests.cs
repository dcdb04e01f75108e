/*
 * Follows planes from their launch to the bomb they drop. A tap, a swap or a direct call of
 * PlaneHelper.BolideIniter starts a plane; it waits, is given a PlaneTargetComponent, flies to
 * that cell and sets off there the bomb it carries. Where timing matters the tests step the board
 * frame by frame, otherwise they run it to rest and compare it with a picture, whose rows go from
 * the top down while cells count from the lower left. All but the test of the flight path end in
 * AssertNothingLeft, since leftover marks would not show in a picture.
 */
using System.Numerics;
using Cloudlift.Engine.Entities;
using Cloudlift.Game.Match3;

namespace Cloudlift.Game.Tests.Match3.Bombs;

public class PlaneTests
{
    /// <summary>
    /// The tap at 3,1 takes the four blue cells beside it. The only green one, at 0,2, is far out
    /// of that reach, so its loss shows where the plane went. The v from 4,2 ends at 3,0 because it
    /// slides into the emptied column beside its own.
    /// </summary>
    [Fact]
    public void A_tapped_plane_hits_the_cells_around_it_and_one_more()
    {
        using var board = new TestBoard("g _ r b v / _ _ b A b / _ _ y b c",
            level => level.LevelGoals.Add(new() { ItemType = VisualTags.GreenItem, Count = 9 }));
        board.Tap(3, 1);
        board.RunToRest();
        board.Expect(". _ . . . / _ _ r . . / _ _ y v c");
        board.CheckPlaces();
        AssertNothingLeft(board);
    }

    [Fact]
    public void A_square_leaves_a_plane_and_a_swap_starts_it()
    {
        using var board = new TestBoard("r b r / r r b / y v y");
        // Red comes to 1,2 and completes the square from 0,1 to 1,2.
        board.Swipe(2, 2, Cell.Left);
        board.RunToRest();
        // The plane is looked up, not expected at a fixed cell, as it may have fallen since the
        // square was made.
        var plane = board.World.Get<PositionComponent>(board.World.Query<PlaneComponent, FieldItemComponent>().Single).Position;
        board.Swipe(plane.X, plane.Y, Cell.Down);
        board.Run(0.5f);
        Assert.Equal(1, board.World.Query<FlyPlaneComponent>().Count);
        board.RunToRest();
        // Both swipes cost a move: 30 at the start, 28 now.
        Assert.Equal(28, board.MovesLeft);
        AssertNothingLeft(board);
    }

    [Fact]
    public void A_plane_waits_six_frames_marks_and_holds_its_target_and_drops_a_bomb_there()
    {
        using var board = new TestBoard("r _ _ _ g", level => level.LevelGoals.Add(new() { ItemType = VisualTags.GreenItem, Count = 9 }));
        var plane = PlaneHelper.BolideIniter(board.Board, new(0, 0), VisualTags.PointBomb, hasCarpet: false);
        // Launched between two frames, it misses the first of them.
        board.Step(6);
        Assert.False(board.World.Has<PlaneTargetComponent>(plane));
        // With the missed frame the wait ends at the seventh step; the mark follows at the eighth.
        board.Step();
        Assert.Equal(new Cell(4, 0), board.World.Get<PlaneTargetComponent>(plane).Target);

        board.Step();
        Assert.Equal(new Cell(4, 0), board.World.Get<PositionComponent>(board.World.Query<PlaneMarkComponent, FieldItemComponent>().Single).Position);
        // Four cells at five a second, and what a plane may take longer.
        var hold = board.World.Get<FieldBlockComponent>(board.Board.Places[new(4, 0)]).Delay;
        Assert.Equal(4 / 5f + 0.05f + 5, hold, TestBoard.Frame * 1.5f);

        board.RunToRest();
        board.Expect("r _ _ _ .");
        board.CheckPlaces();
        AssertNothingLeft(board);
    }

    [Fact]
    public void The_booster_starts_one_more_plane_for_each()
    {
        using var board = new TestBoard("A _ r _ g _ b");
        board.World.Create(new PlaneBoosterComponent());
        board.Tap(0, 0);
        board.Run(0.2f);
        Assert.Equal(2, board.World.Query<FlyPlaneComponent>().Count);
        board.RunToRest();
        // A itself is gone and the two planes take one of r, g and b each, so one letter stays.
        // The gaps keep those three out of reach of the tapped plane's own hit.
        Assert.Equal(1, board.ToString().Count(char.IsLetter));
        AssertNothingLeft(board);
    }

    [Fact]
    public void Of_two_planes_for_one_cell_the_first_drops_its_bomb_on_both_marks_and_the_second_nothing()
    {
        using var board = new TestBoard("r _ _ _ g", level => level.LevelGoals.Add(new() { ItemType = VisualTags.GreenItem, Count = 9 }));
        var first = PlaneHelper.BolideIniter(board.Board, new(0, 0), VisualTags.PointBomb, hasCarpet: false);
        // A head start of two frames, so that the first has its target while the second still
        // waits.
        board.Step(2);
        PlaneHelper.BolideIniter(board.Board, new(0, 0), VisualTags.RocketHorizontal, hasCarpet: false);
        while (!board.World.Has<PlaneTargetComponent>(first))
            board.Step();
        // This relies on the query listing planes in the order in which they were launched.
        var second = board.World.Query<FlyPlaneComponent>().ToArray()[1];
        // The second is made to fly by hand: its wait is ended, it gets the first one's target,
        // and a second mark is laid on that cell. So both share 4,0 whatever the search would have
        // chosen for it.
        board.World.Remove<PlaneDelayComponent>(second);
        board.World.Add(second, board.World.Get<PlaneTargetComponent>(first));
        board.World.Create(new PlaneMarkTargetComponent(), new PositionComponent(new(4, 0)));
        board.RunToRest();
        // The rocket would have taken the red one.
        board.Expect("r _ _ _ .");
        AssertNothingLeft(board);
    }

    /// <summary>
    /// The green cell in the middle, 2,2, is the target. The bomb clears two cells each way except
    /// the four corners, 21 of 25; the upper corners r and c then fall and slide inwards to 1,0 and
    /// 3,0. The rocket clears just the row of five, and the two rows above it drop by one.
    /// </summary>
    [Theory]
    [InlineData(VisualTags.Bomb, ". . . . . / . . . . . / . . . . . / . . . . . / v r . c y")]
    [InlineData(VisualTags.RocketHorizontal, ". . . . . / r b r b c / b r b r b / b r b r b / v b r b y")]
    public void A_plane_drops_the_bomb_that_it_carries(VisualTags bomb, string outcome)
    {
        using var board = new TestBoard("""
            r b r b c
            b r b r b
            r b g b r
            b r b r b
            v b r b y
            """, level => level.LevelGoals.Add(new() { ItemType = VisualTags.GreenItem, Count = 9 }));
        PlaneHelper.BolideIniter(board.Board, new(0, 0), bomb, hasCarpet: false);
        board.RunToRest();
        board.Expect(outcome);
        AssertNothingLeft(board);
    }

    /// <summary>
    /// The time follows from angle and speed alone, not from the distance: half turns times pi,
    /// divided by the speed. Two at speed 6 give 6.28 / 6 = 1.05 seconds, one at speed 4 gives 3.14
    /// / 4 = 0.79.
    /// </summary>
    [Theory]
    [InlineData(2, 6, 0.3f, 1.05f)]
    // Half a turn more ends at the target as well.
    [InlineData(1, 4, 0.3f, 0.79f)]
    // Without a radius it flies all the same; without a speed it is there at once.
    [InlineData(2, 6, 0, 1.05f)]
    [InlineData(2, 0, 0.3f, 0)]
    public void The_way_of_a_plane_has_no_jumps_and_always_ends(float halfTurns, float speed, float radius, float seconds)
    {
        var board = new Board(Rulebook.All, [new(M3Setting.BoomerangLimitAngle, halfTurns), new(M3Setting.BoomerangRadialSpeed, speed),
            new(M3Setting.BoomerangStartRadius, radius), new(M3Setting.BoomerangRotationAngle, 10)]);
        PlaneFlight? flight = null;
        // The flight is handed out only by this event, so the handler must be there before the
        // plane starts.
        board.Flights.Started += started => flight = (PlaneFlight)started;
        var plane = PlaneHelper.BolideIniter(board, new(0, 0), VisualTags.PointBomb, hasCarpet: false);
        // Without a target the plane stays at its start, at full height, however much time passes.
        board.Update(0.5f);
        Assert.Equal((flight!.Start, 0, 1), (flight.Position, flight.Progress, flight.Height));

        board.World.Add(plane, new PlaneTargetComponent(new(6, 3)));
        var (elapsed, longest) = (0f, 0f);
        // The position before each step is kept, so that the longest leap of a single step can be
        // measured.
        for (var before = flight.Position; !board.World.Has<PlaneReactComponent>(plane); before = flight.Position, elapsed += Board.StepSeconds)
        {
            board.Update(Board.StepSeconds);
            longest = Math.Max(longest, Vector2.Distance(before, flight.Position));
        }
        Assert.Equal(board.Positions.GetCellCenterPosition(new(6, 3)), flight.Position);
        Assert.Equal(seconds, elapsed, 0.04f);
        Assert.Equal(0, flight.Height);
        // At speed zero the whole way is one leap, so the limit does not apply there.
        Assert.True(seconds == 0 || longest < 0.5f, $"{longest} cells in a step");
        Assert.Empty(board.Flights.Flying);
    }

    [Fact]
    public void However_many_planes_fly_the_board_comes_to_rest()
    {
        for (var seed = 1; seed <= 10; seed++)
        {
            // The same seed drives the launches and the board, so a failure can be repeated.
            var random = new Random(seed);
            using var board = new TestBoard("""
                ? V& ? X2 ? V ?
                A ?  A S  ? A ?
                ? X  ? B  ? O ?
                I ?  _ ?% H ? ?
                ? y% ? V& ? R ?
                ? P  ? ?  F ? ?
                """, level =>
            {
                TestBoard.Refill(level);
                foreach (var kind in new[] { VisualTags.Vase, VisualTags.Box, VisualTags.RedItem })
                    level.LevelGoals.Add(new() { ItemType = kind, Count = 99 });
            }, seed);
            VisualTags[] bombs = [VisualTags.PointBomb, VisualTags.PointBomb, VisualTags.Bomb, VisualTags.RocketVertical];
            for (var i = 0; i < 40; i++)
            {
                // Any cell of the 7 by 6 board will do as a start, whatever is on it at that
                // moment.
                PlaneHelper.BolideIniter(board.Board, new(random.Next(7), random.Next(6)), bombs[random.Next(bombs.Length)], hasCarpet: random.Next(4) == 0);
                // From 0 to 19 frames apart: some start in the same frame, others while earlier
                // ones wait, fly or explode.
                board.Step(random.Next(20));
            }
            board.RunToRest();
            board.CheckPlaces();
            AssertNothingLeft(board);
        }
    }

    static void AssertNothingLeft(TestBoard board)
    {
        // Any one of the four components on an entity with a position counts as a leftover. Each
        // is described, so that a failure names what stayed behind.
        var left = Match.All<PositionComponent>().Any<PlaneMarkComponent, PlaneMarkTargetComponent, PlanePlacedComponent, PlaneExplodedComponent>();
        Assert.Empty(board.World.Query(left).ToArray().Select(board.World.Describe));
        Assert.True(board.World.Query<FlyPlaneComponent>().IsEmpty);
    }
}
