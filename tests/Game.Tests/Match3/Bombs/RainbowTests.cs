/*
 * Checks what a rainbow takes when it is tapped, swapped with a colour or swapped with another
 * bomb. Swipes and taps go through the board as a player's would; RunToBeam then stops at the
 * moment the targets are marked, so their delays can be read before anything is gone, and
 * ExpectRest lets the rest play out and looks for leftovers. Only the mist test skips the move and
 * lays the marks itself.
 */
using Cloudlift.Game.Match3;

namespace Cloudlift.Game.Tests.Match3.Bombs;

public class RainbowTests
{
    /// <summary>
    /// Stops in the first frame in which something is marked as taken. It would loop forever where
    /// no beam comes, so a test without a beam must go straight to ExpectRest.
    /// </summary>
    static void RunToBeam(TestBoard board)
    {
        while (board.World.Query<IsCollectedByRainbow>().IsEmpty)
            board.Step();
    }

    /// <summary>
    /// Besides the places, the start entity and the marks must be gone, as they would not show in
    /// the board's text.
    /// </summary>
    static void ExpectRest(TestBoard board)
    {
        board.RunToRest();
        board.CheckPlaces();
        Assert.True(board.World.Query<RainbowAnimationStartComponent>().IsEmpty);
        Assert.True(board.World.Query<RainbowMarkComponent>().IsEmpty);
    }

    /// <summary>
    /// Upper and lower case differ: r is a red item, R a rainbow.
    /// </summary>
    static int Count(TestBoard board, char letter) => board.ToString().Count(c => c == letter);

    [Fact]
    public void Swapped_with_a_colour_it_takes_all_of_that_colour_together()
    {
        using var board = new TestBoard("r g r g / X r b r / R r C r");
        board.Swipe(0, 0, Cell.Right);
        RunToBeam(board);
        var targets = board.World.Query<IsCollectedByRainbow, CollectHandlerComponent>().ToArray();
        Assert.Equal(6, targets.Length);
        // The wait grows with the number of targets, six here, but is one and the same for all of
        // them, which is why they go together.
        var duration = board.Board.Settings.GetParam(M3Setting.RainbowAnimationOffset) + 6 * board.Board.Settings.GetParam(M3Setting.RainbowCollectDelay);
        Assert.All(targets, item => Assert.Equal(duration, board.World.Get<CollectHandlerComponent>(item).Delta, 0.0001f));
        ExpectRest(board);
        // What it takes breaks the box beside it.
        Assert.Equal((0, 0, 0, 1, 2, 1), (Count(board, 'r'), Count(board, 'R'), Count(board, 'X'), Count(board, 'C'), Count(board, 'g'), Count(board, 'b')));
        Assert.Equal(29, board.MovesLeft);
    }

    /// <summary>
    /// Red is the commonest colour, five cells against three green and three blue, so taking the
    /// commonest would fail here. The choice may vary, hence ten seeds.
    /// </summary>
    [Fact]
    public void Tapped_it_takes_any_colour_but_that_of_a_goal()
    {
        for (var seed = 1; seed <= 10; seed++)
        {
            using var board = new TestBoard("r g r b / g r b r / R r g b", level => level.LevelGoals.Add(new() { ItemType = VisualTags.RedItem, Count = 99 }), seed);
            board.Tap(0, 0);
            RunToBeam(board);
            var taken = board.World.Query<IsCollectedByRainbow, SimpleItemComponent>().ToArray().Select(item => board.World.Get<SimpleItemComponent>(item).TagInt);
            Assert.NotEqual((int)VisualTags.RedItem, Assert.Single(taken.Distinct()));
            ExpectRest(board);
        }
    }

    /// <summary>
    /// Both colours on the board are goals, which leaves the rainbow none to take. Tapped, it may
    /// leave all 8 coloured cells. In the swap the upright rocket takes the two above it, so of 7
    /// at most 5 stay; matches made by the fall may lower either number.
    /// </summary>
    [Theory]
    [InlineData("r b r / b r b / R r b", false, "nothing to take: it just goes")]
    [InlineData("r b r / b r b / R I b", true, "then the other bomb goes off on its own")]
    public void Without_a_colour_there_is_no_beam(string picture, bool isCombo, string what)
    {
        using var board = new TestBoard(picture, level =>
        {
            level.LevelGoals.Add(new() { ItemType = VisualTags.RedItem, Count = 99 });
            level.LevelGoals.Add(new() { ItemType = VisualTags.BlueItem, Count = 99 });
        });
        if (isCombo)
            board.Swipe(0, 0, Cell.Right);
        else
            board.Tap(0, 0);
        ExpectRest(board);
        Assert.True((isCombo ? 5 : 8) >= Count(board, 'r') + Count(board, 'b') && Count(board, 'R') + Count(board, 'I') == 0, $"{what}:\n{board}");
        Assert.True(board.World.Query<IsCollectedByRainbow>().IsEmpty);
    }

    [Theory]
    [InlineData('O', VisualTags.Bomb)]
    [InlineData('A', VisualTags.Boomerang)]
    [InlineData('I', VisualTags.RocketHorizontal, VisualTags.RocketVertical)]
    public void Swapped_with_a_bomb_it_makes_such_bombs_of_a_colour(char partner, params VisualTags[] made)
    {
        using var board = new TestBoard($"r C r C r / C C C C C / C r C r C / C C C C C / R {partner} C C C");
        // The view must be fetched before the swipe, while the partner still stands at 1,0.
        var partnersView = board.View(board[1, 0]);
        board.Swipe(0, 0, Cell.Right);
        while (board.World.Query<DelayBombTarget>().IsEmpty)
            board.Step();
        Assert.True(partnersView.LinkedEntity.IsNull);

        // From the top row down, each from the left, at equal distances.
        var settings = board.Board.Settings;
        var step = settings.GetParam(M3Setting.RocketRainbowComboDelay) + settings.GetParam(M3Setting.RainbowComboBlockOffset);
        // The five red cells first take their time as in a plain beam, then one step passes before
        // the first bomb. The third in order, 4,4, thus waits first + 2 * step.
        var first = settings.GetParam(M3Setting.RainbowAnimationOffset) + 5 * settings.GetParam(M3Setting.RainbowCollectDelay) + step;
        Cell[] order = [new(0, 4), new(2, 4), new(4, 4), new(1, 2), new(3, 2)];
        var targets = board.World.Query<DelayBombTarget, ItemSource, PositionComponent>().ToArray();
        Assert.Equal(order.Length, targets.Length);
        foreach (var target in targets)
            Assert.Equal(first + step * Array.IndexOf(order, board.World.Get<PositionComponent>(target).Position), board.World.Get<DelayBombTarget>(target).Delay, 0.0001f);
        // A single kind repeats; the two rockets alternate, giving horizontal, vertical,
        // horizontal, vertical, horizontal. This compares in the order of the query, not by cell.
        Assert.Equal(Enumerable.Range(0, 5).Select(i => made[i % made.Length]), targets.Select(target => board.World.Get<ItemSource>(target).VisualTag));

        // The bombs go off one after the other, so their cells are gathered over 300 frames.
        // Others may be among them; the five must be.
        var exploded = new HashSet<Cell>();
        for (var frame = 0; frame < 300; frame++)
        {
            board.Step();
            foreach (var bomb in board.World.Query<BombTypeComponent, CollectQueueComponent, PositionComponent>())
                exploded.Add(board.World.Get<PositionComponent>(bomb).Position);
        }
        Assert.Superset(order.ToHashSet(), exploded);
        ExpectRest(board);
        Assert.Equal(0, Count(board, 'r') + Count(board, 'R') + Count(board, partner));
    }

    [Fact]
    public void Of_what_lies_under_mist_only_the_mist_goes()
    {
        using var board = new TestBoard("r~ g");
        // Mark, block and start entity are set by hand, as no rainbow stands on this board. The
        // red item is marked like any target, yet stays once its cover is gone.
        board.World.Add(board[0, 0], new RainbowMarkComponent(1, false));
        board.World.Add<RainbowBlockComponent>(board[0, 0]);
        board.World.Create(new RainbowAnimationStartComponent(default, false, VisualTags.RedItem, 1));
        ExpectRest(board);
        board.Expect("r g");
    }
}
