/*
 * Plays many levels in one game with random but repeatable presses and compares what the player
 * then owns with a count kept apart from the game. For each attempt the test calls Ledger.Begin,
 * RandomPresser.PlayOneLevel and Ledger.Check, in that order. The presser calls Ledger.Watch
 * through a callback after the steps it makes, and Watch reads from the stage what has begun, been
 * used or been closed. Presser and ledger share only the PlayedGame and that callback.
 */
using System.Globalization;
using System.Numerics;
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Entities;
using Cloudlift.Engine.Interface;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Library;
using Cloudlift.Game.Match3;
using Cloudlift.Game.Model;
using Cloudlift.Game.Session;
using Cloudlift.Game.Transactions;
using Cloudlift.Game.Windows;

namespace Cloudlift.Game.Tests.Session;

/// Somebody who presses anything at any time: what they own must always add up, and the map must always answer.
public class AttemptsTests
{
    /// CLOUDLIFT_ATTEMPTS=500 for a thorough run.
    static readonly int Attempts = int.Parse(Environment.GetEnvironmentVariable("CLOUDLIFT_ATTEMPTS") ?? "30", CultureInfo.InvariantCulture);

    /// From level 24 on there are hammers and gloves too.
    [Theory]
    [InlineData(1)]
    [InlineData(24)]
    public void Whatever_is_pressed_hearts_gold_and_boosters_add_up(int mission)
    {
        // Capture starts before the game is made, so what is logged while it is built counts in
        // the last assertion too.
        using var log = Log.Capture();
        using var game = new PlayedGame(moves: 2, goal: 7, seed: 5);
        game.Get<ITransactionController>().StartTransaction(TestSetMissionTransaction.Create(mission));
        var (player, owned) = (new RandomPresser(game, new Random(7)), new Ledger(game));
        var objects = 0;
        for (var attempt = 0; attempt < Attempts; attempt++)
        {
            owned.Begin();
            player.PlayOneLevel(owned.Watch);
            owned.Check($"attempt {attempt}");
            Assert.Equal(1, game.Stage.Time.Scale);
            Assert.Null(game.Stage.Container.Find<ILevelSession>());
            // The map itself may have one cloud more or less.
            var now = game.Stage.Roots.Count;
            // objects is 0 only before the first attempt, which so compares now with itself. Later
            // a count of 12 has to be followed by 12: 13 would mean that an attempt has left a
            // root behind.
            Assert.Equal(objects == 0 ? now : objects, now);
            objects = now;
        }
        Assert.DoesNotContain(log.Errors, error => error.Contains("Exception"));
    }

    /// Presses what can be seen, often twice, and now and then anywhere.
    sealed class RandomPresser(PlayedGame game, Random random)
    {
        public void PlayOneLevel(Action watch)
        {
            // Without this the loop would end on its first turn, when the map is idle as well.
            var hasLeft = false;
            for (var frame = 0; ; frame++)
            {
                // Counts turns, not steps: a turn makes one step, and a press adds two or four.
                // After 12000 turns the test fails with the scene and up to three dialogs instead
                // of running forever.
                Assert.True(frame < 60 * 200, $"the way back to the map is lost: {game.Stage.SceneName}, {string.Join(", ", game.Stage.FindAll<Dialog>(true).Take(3))}");
                var isIdleMap = game.IsOnMap && game.Stage.Find<GameSession>() is null;
                // Whoever has no heart for another attempt is about to be told so.
                if (hasLeft && isIdleMap && !game.Get<IActionContainer>().HasData && game.Stage.SceneContainer.Find<IVisualActionsController>() is not { HasActiveActions: true })
                    break;
                hasLeft |= !isIdleMap;
                // One turn in five presses on the idle map, one in twelve elsewhere. The hinted
                // move needs a turn without a press and then one chance in ten, so it comes at
                // most about once in eleven turns.
                if (random.Next(isIdleMap ? 5 : 12) == 0)
                    Press(isIdleMap && !game.Stage.FindAll<Dialog>().Any(), watch); // whatever has opened over the map has to go first
                else if (game.IsPlayed && random.Next(10) == 0 && new M3TestAdapter(game.Board!) is { CanMakeTurn: true } player)
                    player.MakeHintedMove();
                game.Host.Step();
                watch();
            }
            game.WaitForMap();
        }

        void Press(bool isOnMap, Action watch)
        {
            // On the map there is more to pay for than levels. Away from the level seldom, or nothing is ever played; away from a window above another one always.
            var isAbove = game.Stage.FindAll<Dialog>().Count() > 1;
            // On the free map PlayButton is the only candidate, and it has to be there: an empty
            // list would fail at the index below.
            var buttons = game.Stage.FindAll<Button>().Where(button => isOnMap ? button.Object.Name == "PlayButton" : button.Object.Name is not ("icon_close" or "icon_pause") || isAbove || random.Next(6) == 0).ToList();
            var screen = game.Stage.Input.ScreenSize;
            var place = !isOnMap && (buttons.Count == 0 || random.Next(8) == 0)
                ? new Vector2(random.NextSingle(), random.NextSingle()) * screen
                : PlayedGame.PlaceOf(buttons[random.Next(buttons.Count)].Object);
            // The second press goes to the same place, on whatever the first has opened there.
            // Press and release each get their own step and their own watch, so a change between
            // them is seen.
            for (var times = 1 + random.Next(2); times > 0; times--)
            {
                game.Host.Press(place);
                game.Host.Step();
                watch();
                game.Host.Release();
                game.Host.Step();
                watch();
            }
        }
    }

    /// What the player should own, from what the windows said.
    sealed class Ledger(PlayedGame game)
    {
        /// <summary>
        /// Watch sees the same board and booster again on many steps. These sets outlive the
        /// attempts and let each be counted once.
        /// </summary>
        readonly HashSet<Board> begun = [];
        readonly HashSet<Dialog> open = [];
        readonly HashSet<BoosterEventBridge> held = [];
        Reward expected = Reward.CreateEmpty();
        int hearts;

        public void Begin()
        {
            // The reward comes before the amounts are read, so whatever the game really grants is
            // the starting point. Reading them anew also keeps a difference from being carried
            // into the next attempt.
            game.Get<IPayableMutable>().ApplyReward(Reward.CreateWithItems([new(Reward.HeartsId, 5), new(Reward.GoldId, 100), new(11, 1), new(12, 1), new(13, 1)]));
            hearts = game.Hearts;
            expected = Reward.CreateWithItems(Items.Select(item => KeyValuePair.Create(item, game[item])));
        }

        /// <summary>
        /// Hearts are counted apart, in the field hearts, because a purchase fills them only up to
        /// a limit.
        /// </summary>
        static readonly int[] Items = [Reward.GoldId, Reward.EnergyId, 11, 12, 13, 14, 15, 16];

        public void Watch()
        {
            // begun.Add stands last, so a board is marked only when the other conditions hold, and
            // the boosters chosen for it are charged once.
            if (game.Stage.Find<GameSession>() is { } session && game.IsPlayed
                && (game.Stage.Find<Match3SceneController>() is { HasBegun: true } || !game.Board!.World.Query<FinishStateComponent>().IsEmpty) && begun.Add(game.Board!))
                foreach (var booster in session.BoosterItems)
                    expected[game.Get<LibBooster>().ItemIdByBoosterType(booster.BoosterId)]--;
            if (game.Board?.World is { IsAlive: true } world)
                foreach (var (type, component) in BoosterHelper.BoosterDictionary)
                    if (world.Query(Match.All<BoosterEventBridge>().And(component)).First is { IsNull: false } booster && held.Add(world.Get<BoosterEventBridge>(booster)))
                        world.Get<BoosterEventBridge>(booster).OnDeactivateAction += isUsed => expected[game.Get<LibBooster>().ItemIdByBoosterType(type)] -= isUsed ? 1 : 0;
            open.UnionWith(game.Stage.FindAll<Dialog>(includeInactive: true));
            // ToArray copies the closed ones before the loop takes them out of the set.
            foreach (var dialog in open.Where(dialog => dialog.IsClosed).ToArray())
            {
                open.Remove(dialog);
                Note(dialog);
            }
        }

        /// <summary>
        /// A win pays the reward of game.Mission - 1, because the mission has already moved on:
        /// after level 24 it is 25.
        /// </summary>
        void Note(Dialog dialog)
        {
            if (dialog is PurchaseDialog { IsBought: true } bought)
            {
                var (reward, cost) = (game.Get<LibPurchase>()[bought.PurchaseId]!.Reward, game.Get<LibPurchase>()[bought.PurchaseId]!.Cost);
                expected += reward + -1 * cost;
                // Filled up to the capacity, but never lowered. With a capacity of 5, 4 hearts and
                // 3 bought make 5, while 7 and 1 bought stay 7.
                hearts = Math.Max(hearts, Math.Min(hearts + reward[Reward.HeartsId], game.Get<LibRule>().Energy.Capacity));
            }
            // Who gives up while the last thing flies to its goal has won all the same.
            else if (dialog is NoStepsWindow || dialog is PauseWindow { QuitGame: true } && !(game.Board is { World.IsAlive: true } board && Goals.AreNearlyReached(board)))
                hearts--;
            else if (dialog is EnergyForLevelWindow)
                foreach (var (item, amount) in game.Get<LibMissions>()[game.Mission - 1]!.TotalReward.Each)
                    expected[item] += amount;
        }

        public void Check(string when)
        {
            // Both sides are written as one text, so a failure shows the attempt and all compared
            // amounts at once.
            Assert.Equal($"{when}: {hearts} hearts, {string.Join(", ", Items.Select(item => $"{item}: {expected[item]}"))}",
                $"{when}: {game.Hearts} hearts, {string.Join(", ", Items.Select(item => $"{item}: {game[item]}"))}");
        }
    }
}
