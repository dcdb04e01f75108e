/*
 * Checks in real levels that boosters are offered, bought, used and paid for as the player's stock
 * demands. Enter prepares gold, a mission and an empty stock of hammers and goes into the level;
 * tests that choose boosters before the level or change the store build their game themselves.
 * They press buttons by name and cells through TapPiece, let time run, and compare game[item] with
 * the amount noted before. Each test makes and disposes its own game, so they share no state.
 */
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Entities;
using Cloudlift.Engine.Interface;
using Cloudlift.Game.Library;
using Cloudlift.Game.Match3;
using Cloudlift.Game.Model;
using Cloudlift.Game.Session;
using Cloudlift.Game.Transactions;
using Cloudlift.Game.Windows;

namespace Cloudlift.Game.Tests.Session;

public class BoosterPanelTests
{
    const int MiniHammer = 14, Hammer = 15, Gloves = 16;

    static PlayedGame Enter(int mission, int goal = 99)
    {
        // The caller has to dispose the game. The default goal of 99 keeps a level from being won
        // by chance while a test runs.
        var game = new PlayedGame(goal: goal);
        var payable = game.Get<IPayableMutable>();
        payable.ApplyReward(Reward.CreateWithItem(Reward.GoldId, 1000));
        // Takes as many hammers as there are, so 3 become 0 and the hammer button has to sell
        // first.
        payable.ApplyCost(Reward.CreateWithItem(Hammer, game[Hammer]));
        game.Get<ITransactionController>().StartTransaction(TestSetMissionTransaction.Create(mission));
        game.EnterLevel();
        game.Host.Run(1);
        return game;
    }

    static void TapPiece(PlayedGame game, int x, int y)
    {
        // Time runs before the tap, so a booster button pressed just before has taken effect.
        // After the tap the caller has to let time run.
        game.Host.Run(0.1f);
        game.Host.Tap(Camera.Main(game.Stage)!.WorldToScreen(game.Board!.Positions.GetCellCenterPosition(new(x, y))));
    }

    /// The bombs that are being unpacked have chosen their cells: nothing may take these away meanwhile.
    [Fact]
    public void While_a_present_opens_taps_on_bombs_rest()
    {
        using var game = new PlayedGame(goal: 99);
        game.Get<ITransactionController>().StartTransaction(TestSetMissionTransaction.Create(24));
        game.Get<IPayableMutable>().ApplyReward(Reward.CreateWithItems([new(11, 1), new(12, 1), new(13, 1)]));
        game.Click("PlayButton");
        game.Host.Run(1.5f);
        // ToList fixes the buttons before the first tap, since the taps may change what the stage
        // holds.
        foreach (var booster in game.Stage.FindAll<Button>().Where(button => button.Object.Name.StartsWith("items/", StringComparison.Ordinal)).ToList())
            game.Host.Tap(PlayedGame.PlaceOf(booster.Object));
        game.Click("PLAY");
        Assert.True(game.Host.RunUntil(() => game.IsPlayed, 15));
        var (board, taken) = (game.Board!, game.Stage.Find<GameSession>()!.BoosterItems.Count(booster => booster.IsUsedOnField));
        var (chosen, bombs) = (board.World.Query<BombRewardTargetComponent, PositionComponent>(), board.World.Query<BombTypeComponent, FieldItemComponent>());
        // taken must be above 0, or the test would show nothing. Then it waits for the moment when
        // cells are chosen but the bombs are not there yet.
        Assert.True(taken > 0 && game.Host.RunUntil(() => !chosen.IsEmpty, 3));
        for (var x = 0; x < 6; x++)
            new M3TestAdapter(board).PutItem(VisualTags.Bomb, new(x, 3));
        // Each chosen cell still gets its bomb: 7 lying there and 3 chosen make 10. The count is
        // taken before the taps, none of which may set one off.
        var expected = bombs.Count + chosen.Count;
        for (var x = 0; x < 6; x++)
            TapPiece(game, x, 3);
        Assert.True(game.Host.RunUntil(() => board.World.System<TouchControlSystem>().InputEnabled, 6));
        game.Host.Run(0.5f);
        Assert.Equal((15, expected), (board.Mission.MovesCount, bombs.Count));
    }

    [Fact]
    public void A_booster_is_paid_when_it_was_used_and_bought_when_there_is_none()
    {
        using var game = Enter(24);
        var (moves, miniHammers, gloves) = (game.Board!.Mission.MovesCount, game[MiniHammer], game[Gloves]);

        // Put away with a tap on any of them.
        game.Click("items/miniHammerBooster");
        game.Click("items/gloveBooster");
        TapPiece(game, 3, 3);
        game.Host.Run(1);
        // The second button only put the hammer away and did not take up the gloves, so the tap on
        // the piece used neither.
        Assert.Equal((miniHammers, gloves), (game[MiniHammer], game[Gloves]));

        game.Click("items/miniHammerBooster");
        TapPiece(game, 3, 3);
        // The hammer was used up by the first tap. This one finds no booster in hand, so one is
        // paid and no move is counted.
        TapPiece(game, 4, 3);
        game.Host.Run(1);
        Assert.Equal((miniHammers - 1, moves), (game[MiniHammer], game.Board.Mission.MovesCount));

        // There are none, so the button opens the shop window. Buying adds 3 and uses none; the
        // next press takes one and leaves 2.
        game.Click("items/hammerBooster");
        game.Click("WINDOW_BOOSTER_BUY");
        game.Host.Run(1);
        Assert.Equal(3, game[Hammer]);
        game.Click("items/hammerBooster");
        TapPiece(game, 3, 3);
        game.Host.Run(1);
        Assert.Equal(2, game[Hammer]);
    }

    [Fact]
    public void A_set_of_boosters_that_was_bought_in_the_level_shows_on_all_its_buttons()
    {
        using var game = new PlayedGame(goal: 99);
        // Has to be in place before the bank opens, so that the purchase is answered by the test
        // store.
        game.Stage.Container.Bind<IStore>(container => container.Inject(new TestStore()));
        // Gold goes too, so that buying the little hammers leads on to the bank.
        foreach (var item in (int[])[MiniHammer, Hammer, Gloves, Reward.GoldId])
            game.Get<IPayableMutable>().ApplyCost(Reward.CreateWithItem(item, game[item]));
        game.Get<ITransactionController>().StartTransaction(TestSetMissionTransaction.Create(24));
        game.EnterLevel();
        game.Click("items/miniHammerBooster");
        game.Click("WINDOW_BOOSTER_BUY");
        game.Host.Run(1);
        // The first offer is Juna's toolbox. Its gold pays for the little hammers at once.
        game.Host.Tap(PlayedGame.PlaceOf(game.Stage.Find<BankWindow>()!.Object.CollectBelow<Button>().First(button => button.Object.Name.StartsWith('$')).Object));
        game.Host.Run(2);
        // 3 little hammers from the toolbox and 3 bought with its gold make 6. The other two come
        // from the toolbox alone.
        Assert.Equal((6, 3, 3), (game[MiniHammer], game[Hammer], game[Gloves]));
        // Single also fails when a button shows no label or more than one.
        var counts = game.Stage.Find<BoosterInGameController>()!.Object.CollectBelow<BoosterInGameItem>()
            .Select(item => item.Object.CollectBelow<Label>().Single(label => label.Object.ActiveInTree).Text);
        Assert.Equal(["6", "3", "3"], counts);
    }

    [Fact]
    public void Who_has_used_a_booster_is_asked_before_leaving_and_pays_like_after_a_move()
    {
        using var game = Enter(24);
        var (hearts, miniHammers) = (game.Hearts, game[MiniHammer]);
        game.Click("items/miniHammerBooster");
        TapPiece(game, 3, 3);
        game.Host.Run(1);
        // No move was made, but the used booster alone is enough for the question, and leaving
        // costs a heart.
        game.Click("icon_pause");
        game.Click("PAUSE_LEAVE");
        game.Click("icon_close");
        game.WaitForMap();
        Assert.Equal((hearts - 1, miniHammers - 1), (game.Hearts, game[MiniHammer]));
    }

    [Fact]
    public void No_hammer_hits_what_is_just_being_unpacked()
    {
        using var game = new PlayedGame(goal: 99);
        game.Get<ITransactionController>().StartTransaction(TestSetMissionTransaction.Create(24));
        game.Click("PlayButton");
        game.Click("items/doubleRocketBooster");
        game.Click("PLAY");
        // Declared here so that the condition below can fill it. While there is no board the
        // comparison with false fails and the wait goes on.
        var (miniHammers, world) = (game[MiniHammer], (World?)null);
        Assert.True(game.Host.RunUntil(() => (world = game.Board?.World)?.Query<BombRewardTargetComponent>().IsEmpty == false, 15));
        game.Host.Tap(PlayedGame.PlaceOf(game.Stage.Find("items/miniHammerBooster")!));
        var cell = world!.Get<PositionComponent>(world.Query<BombRewardTargetComponent>().First).Position;
        TapPiece(game, cell.X, cell.Y);
        game.Host.Run(2);
        // The tap hit a chosen cell, yet the little hammer is still owned and both rockets have
        // arrived.
        Assert.Equal((miniHammers, 2), (game[MiniHammer], world.Query<BombTypeComponent, FieldItemComponent>().Count));
    }

    [Theory]
    [InlineData(9, 0)]
    [InlineData(10, 1)]
    [InlineData(14, 2)]
    [InlineData(24, 3)]
    public void Boosters_come_with_the_levels(int mission, int usable)
    {
        using var game = Enter(mission);
        var buttons = game.Stage.Find<BoosterInGameController>()!.Object.CollectBelow<Button>();
        Assert.Equal(usable, buttons.Count(button => button.Interactable));
        // Beside the board, and whole.
        var (edge, screen) = (Camera.Main(game.Stage)!.WorldToScreen(game.Board!.Positions.GetCellCenterPosition(game.Board.Matrix.Max)).X, game.Stage.Input.ScreenSize.X);
        Assert.All(buttons, button => Assert.True(Area.Of(button.Object).ScreenBounds is var place && place.X > edge && place.X + place.Width < screen, $"{place}"));
    }

    [Fact]
    public void A_level_won_by_a_booster_alone_counts_like_any_other()
    {
        using var game = Enter(24, goal: 1);
        game.Click("items/miniHammerBooster");
        // A goal of 1 is reached with a single red piece, so the hammer wins without a move.
        var red = game.Board!.World.Query<RedItemComponent, FieldItemComponent, PositionComponent>().First;
        var cell = game.Board.World.Get<PositionComponent>(red).Position;
        TapPiece(game, cell.X, cell.Y);
        game.Click("TapToSkipCover");
        game.Click(nameof(EnergyForLevelWindow));
        game.WaitForMap();
        // The mission goes from 24 to 25, and a won level costs no heart.
        Assert.Equal((25, 5), (game.Mission, game.Hearts));
    }
}
