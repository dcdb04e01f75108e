/*
 * Checks the bonus bar that fills with energy from bombs and pays out boosters, or stars once the
 * level is won. Each test builds a board from a text picture with the top row first, while y
 * counts from the bottom, so (0, 1) is the upper left cell of a two-row board. Taps, swipes or
 * components put into the world start the action, time is run, and the result is read from
 * ABRewardCalculateSystem, from item queries or from EndBonus.CalcSkipReward. A victory is brought
 * about by creating FinishStateComponent by hand.
 */
using Cloudlift.Game.Match3;

namespace Cloudlift.Game.Tests.Match3.Rules;

public class AccumBonusTests
{
    static TestBoard Board(string field, int energy, params (VisualTags Kind, int Count)[] pays) => new(field, level =>
    {
        // Ninety-nine reds are more than these small boards hold, so the mission does not end by
        // itself while the bar is watched.
        level.LevelGoals.Add(new() { ItemType = VisualTags.RedItem, Count = 99 });
        level.AccumBonus.countEnergy = energy;
        level.AccumBonus.BonusItems = [.. pays.Select(item => new AccumBonusItemScheme { bonusType = item.Kind, count = item.Count })];
    });

    /// <summary>
    /// The tapped bomb gives its full 4, and what it sets off gives one and a half times its own
    /// worth: a rocket 2 * 1.5 = 3, so 7 in all, and a plane 3 * 1.5 = 4.5, so 8.5 in all.
    /// </summary>
    [Theory]
    [InlineData("r g b y / g O y r / b y r g", 4)] // the player's own bomb
    [InlineData("r g I y / g O y r / b y r g", 4 + 1.5f * 2)] // and a rocket that it sets off
    [InlineData("r g A y / g O y r / b y r g", 4 + 1.5f * 3)]
    public void Bombs_that_go_off_fill_the_bar(string field, float energy)
    {
        // A bar of 1000 never fills here, so nothing is paid out and CountEnergy still shows the
        // whole sum.
        using var board = Board(field, energy: 1000, (VisualTags.Rainbow, 1));
        board.Tap(1, 1);
        board.Run(5);
        Assert.Equal(energy, board.World.System<ABRewardCalculateSystem>().CountEnergy);
    }

    [Fact]
    public void A_bomb_gives_as_much_when_it_is_dragged()
    {
        using var board = Board("r g b y / g O y r / b y r g", energy: 1000, (VisualTags.Rainbow, 1));
        board.Swipe(1, 1, Cell.Right);
        board.Run(5);
        Assert.Equal(4, board.World.System<ABRewardCalculateSystem>().CountEnergy);
    }

    [Fact]
    public void A_full_bar_pays_boosters_and_keeps_what_was_too_much()
    {
        // The bomb's 4 energy fills a bar of 3 once and leaves 4 - 3 = 1. One payout hands over
        // the whole list, here one plane and two rockets.
        using var board = Board("O g b y g b y / g b y g b y r", energy: 3, (VisualTags.Boomerang, 1), (VisualTags.RocketVertical, 2));
        board.Tap(0, 1);
        board.Run(5);
        Assert.Equal((1, 2), (board.World.Query<PlaneComponent, FieldItemComponent>().Count, board.World.Query<VRocketComponent, FieldItemComponent>().Count));
        Assert.Equal(1, board.World.System<ABRewardCalculateSystem>().CountEnergy);
        Assert.True(board.World.Query<ABSpawnReadyComponent>().IsEmpty, "the next one may come");
        // No goal asks for what they have replaced.
        Assert.Equal(1, board.World.Query<RedItemComponent, FieldItemComponent>().Count);
        board.CheckPlaces();
    }

    [Fact]
    public void A_payout_that_found_no_room_before_the_victory_becomes_a_star()
    {
        // Boxes fill the other cells, so the boomerang that the bomb's 4 energy earns finds no
        // piece to replace and has to wait.
        using var board = Board("O X X / X X X", energy: 4, (VisualTags.Boomerang, 1));
        var (bar, stars) = (board.World.System<ABRewardCalculateSystem>(), 0);
        bar.OnSetReward += count => stars = count;
        board.Tap(0, 1);
        board.Run(5);
        board.World.Create(new FinishStateComponent());
        // This piece could be replaced, so a payout still waiting as a booster would show up as a
        // plane.
        board.World.Add<AccessibleComponent>(board.Board.Factory.CreateItem(VisualTags.GreenItem, new(0, 1)));
        board.Run(5);
        Assert.Equal((1, 0f), (stars, bar.CountEnergy));
        Assert.True(board.World.Query<PlaneComponent, FieldItemComponent>().IsEmpty);
    }

    [Fact]
    public void After_a_victory_it_pays_stars_up_to_five()
    {
        using var board = Board("O O O O / O O O O / r g b y", energy: 4, (VisualTags.Rainbow, 1));
        var (bar, stars) = (board.World.System<ABRewardCalculateSystem>(), new List<int>());
        bar.OnSetReward += stars.Add;
        board.World.Create(new FinishStateComponent());
        // Eight bombs and two moves: more than can be had.
        Assert.Equal(5, EndBonus.CalcSkipReward(board.Board));
        board.World.Create(new BombAutoActivationComponent());
        board.Run(20);
        // OnSetReward hands over the running total, not the increase. Even at 4 energy each, eight
        // bombs would fill a bar of 4 eight times, so it is the cap that ends the list at five.
        Assert.Equal([1, 2, 3, 4, 5], stars);
        Assert.True(bar.IsComplete);
    }

    /// Also while bombs go off and their energy is on its way.
    [Fact]
    public void Whoever_does_not_wait_for_the_stars_gets_as_many()
    {
        // 30 moves at 3 each, a bomb at 4 and a plane at 3 make 97, exactly the size of the bar.
        // Energy that dropped out of the sum on some frame would cost the one star.
        const int Moves = 30 * 3, Bombs = 4 + 3;
        using var board = Board("r O b y / g b A r / b y r g", Moves + Bombs, (VisualTags.Rainbow, 1));
        board.World.Create(new FinishStateComponent());
        board.World.Create(new BombAutoActivationComponent());
        for (var frame = 0; frame < 300; frame++)
        {
            board.Run(1 / 60f);
            Assert.Equal((frame, 1), (frame, EndBonus.CalcSkipReward(board.Board)));
        }
        Assert.True(board.World.Query<BombAutoActivationComponent>().IsEmpty);
    }

    /// Three moves are worth a plane, a bomb and a rocket, on their way to the board too.
    [Fact]
    public void Nor_does_a_move_that_is_becoming_a_bomb_get_lost()
    {
        using var board = new TestBoard("r g b y / g b y r / b y r g / y r g b", level =>
        {
            level.LevelMoves = 3;
            level.AccumBonus.countEnergy = 3 + 4 + 2;
            level.AccumBonus.BonusItems = [new() { bonusType = VisualTags.Rainbow, count = 1 }];
        });
        board.World.Create(new BoosterRewardReadyComponent());
        board.World.Create(new FinishStateComponent());
        var stars = 0;
        board.World.System<ABRewardCalculateSystem>().OnSetReward += count => stars = count;
        var end = new EndBonus(board.Board);
        // The check stands between Proceed and Step, so it sees the moves on each frame of their
        // way from the counter to a bomb that goes off.
        for (var frame = 0; !end.Proceed(); frame++)
        {
            Assert.Equal((frame, 1), (frame, EndBonus.CalcSkipReward(board.Board)));
            board.Step();
        }
        Assert.Equal(1, stars);
    }
}
