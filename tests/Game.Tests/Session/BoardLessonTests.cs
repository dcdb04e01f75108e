/*
 * Enters levels with lessons switched on and checks when a lesson appears, what ends it and
 * whether it comes again. Enter starts a PlayedGame on the folder in data and waits until the
 * board listens; a further call starts another game on the same folder, which shows what has been
 * remembered. The tests arrange the board with Put, act with Tap and Swap, and read Shown and
 * Moves from whichever game is current. Two tests go other ways: one runs BoardLessonCheck on
 * lesson files with a mistake put in, and one lets random players loose on the missions of all
 * lessons.
 */
using System.Globalization;
using System.Numerics;
using System.Text.RegularExpressions;
using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Drawing;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Library;
using Cloudlift.Game.Match3;
using Cloudlift.Game.Match3.Tutorials;
using Cloudlift.Game.Model;
using Cloudlift.Game.Session;
using Cloudlift.Game.Transactions;
using Cloudlift.Checks;

namespace Cloudlift.Game.Tests.Session;

/// Lessons on the board, as players with a mouse meet them.
public sealed class BoardLessonTests : IDisposable
{
    /// <summary>
    /// The two 14s are unrelated: MiniHammer is an item, WithoutLesson a mission.
    /// </summary>
    const int MiniHammer = 14, Gloves = 16, WithoutLesson = 14;

    /// <summary>
    /// Read once for the class, so missions can be looked up before there is a game.
    /// </summary>
    static readonly LibraryImpl library = LibrarySources.Read(Folder.Content());

    /// <summary>
    /// xUnit makes a new instance for each test case, so each has its own folder and nothing
    /// learned leaks from one into another.
    /// </summary>
    readonly string data = Directory.CreateTempSubdirectory("lessons").FullName;
    PlayedGame game = null!;

    public void Dispose()
    {
        // The game goes before the folder it was given. It is null where a test has not started
        // one, as in the check of lesson files.
        game?.Dispose();
        Directory.Delete(data, recursive: true);
    }

    /// Where this lesson is given first.
    static int MissionOf(string lesson) => library.M3Tutorial.EachItem.First(item => item.AssetName == lesson).MissionId;

    /// <summary>
    /// Can be called again within a test: the old game is disposed first, and the new one finds
    /// what it left in data. Level text, mission and reward have to be set before EnterLevel, which
    /// starts the level with them.
    /// </summary>
    void Enter(int mission, int moves = 15, bool isOwnLevel = false)
    {
        game?.Dispose();
        game = new PlayedGame(goal: 99, moves: moves, data: new Folder(data), hasLessons: true);
        // The pattern "is var asset" matches whatever it gets, so isOwnLevel alone decides. The
        // mission's own level is then used with its LevelMoves replaced, for example by 30;
        // otherwise the level that PlayedGame provides is played.
        if (isOwnLevel && game.Get<LibMissions>()[mission]!.Asset is var asset)
            game.SetLevel(asset, Regex.Replace(game.Host.Assets.Content.ReadText($"levels/{asset}.xml"), "LevelMoves=\"\\d+\"", $"LevelMoves=\"{moves}\""));
        game.Get<ITransactionController>().StartTransaction(TestSetMissionTransaction.Create(mission));
        game.Get<IPayableMutable>().ApplyReward(Reward.CreateWithItems([new(Reward.HeartsId, 5), new(MiniHammer, 1), new(Gloves, 1)]));
        game.EnterLevel();
        // Touches made before the input is enabled would not count. The short run after it gives a
        // lesson time to appear, since tests read Shown right after Enter.
        Assert.True(game.Host.RunUntil(() => game.Board!.World.System<TouchControlSystem>().InputEnabled, 10));
        game.Host.Run(0.2f);
    }

    /// <summary>
    /// Needs the dispatcher on the stage and fails without it, so code that may have left the level
    /// has to look for it first.
    /// </summary>
    BoardSkill Shown => game.Stage.Find<M3TutorialDispatcher>()!.Lesson;
    int Moves => game.Board!.Mission.MovesCount;

    /// <summary>
    /// Worked out through the camera on each call, so it fits the game that is current.
    /// </summary>
    Vector2 On(int x, int y) => Camera.Main(game.Stage)!.WorldToScreen(game.Board!.Positions.GetCellCenterPosition(new(x, y)));
    void Tap(int x, int y) => game.Host.Tap(On(x, y));

    void Swap(int x, int y, int toX, int toY)
    {
        // The short run only lets the swap begin. Whoever needs its outcome has to call Rest or
        // wait for Moves.
        game.Host.Drag(On(x, y), On(toX, toY));
        game.Host.Run(0.1f);
    }

    /// <summary>
    /// Changes the board directly, without a touch and without costing a move.
    /// </summary>
    void Put(VisualTags kind, int x, int y) => new M3TestAdapter(game.Board!).PutItem(kind, new(x, y));

    /// <summary>
    /// An idle time of 0.5 or less is not yet rest, so a brief pause does not count. Fails when the
    /// board has not settled within 20.
    /// </summary>
    void Rest() => Assert.True(game.Host.RunUntil(() => game.Board!.World.Query<IdleComponent>() is { IsEmpty: false } idle && game.Board.World.Get<IdleComponent>(idle.First).IdleTime > 0.5f, 20));

    [Fact]
    public void The_first_swap_is_shown_until_one_counts_and_never_again()
    {
        Enter(1);
        Assert.Equal(BoardSkill.Swap, Shown);
        // Neither a tap nor a swap that lines up nothing is an answer.
        Tap(3, 2);
        Assert.Equal(BoardSkill.Swap, Shown);
        // The rest of the board is random: so no red one comes beside another.
        Put(VisualTags.CyanItem, 3, 4);
        // These are the neighbours of (3, 4) apart from (3, 3), where the swap starts. The piece
        // that arrives there finds only violet ones around it, so the swap costs no move.
        foreach (var (x, y) in new[] { (2, 4), (4, 4), (3, 5) })
            Put(VisualTags.VioletItem, x, y);
        Swap(3, 3, 3, 4);
        Rest();
        Assert.Equal(15, Moves);

        // This is the swap that counts, 15 moves to 14. One more step lets the dispatcher follow
        // before Shown is read.
        Swap(3, 3, 3, 2);
        Assert.True(game.Host.RunUntil(() => Moves == 14, 1));
        game.Host.Step();
        Assert.Equal(BoardSkill.None, Shown);
        // The board listens again while it is still moving.
        Assert.True(game.Board!.World.Query<TutorialActiveComponent>().IsEmpty);

        // A new game on the same folder: that the swap is known must have been kept there.
        Enter(1);
        Assert.Equal(BoardSkill.None, Shown);
    }

    [Fact]
    public void What_the_first_swap_has_made_is_explained_at_once()
    {
        Enter(1);
        Swap(3, 3, 3, 2);
        Rest();
        // Put there by hand, because what a swap makes on a random board cannot be relied on. A
        // rainbow brings the same lesson as other bombs.
        Put(VisualTags.Rainbow, 3, 3);
        game.Host.Run(0.1f);
        Assert.Equal(BoardSkill.TapBomb, Shown);
    }

    [Fact]
    public void Who_closes_the_game_in_the_middle_of_a_lesson_meets_it_again()
    {
        Enter(1);
        // The first game is closed while its lesson is still open, so nothing has been learned
        // that the second could find.
        Enter(1);
        Assert.Equal(BoardSkill.Swap, Shown);
    }

    [Fact]
    public void A_bomb_is_explained_when_one_lies_there_and_two_when_they_are_neighbours()
    {
        Enter(2);
        Assert.Equal(BoardSkill.None, Shown);
        Put(VisualTags.RocketVertical, 3, 3);
        game.Host.Run(0.1f);
        Assert.Equal(BoardSkill.TapBomb, Shown);
        // (3, 2) is beside the rocket, so this tap is no answer and the lesson stays. Only the tap
        // on (3, 3) costs a move.
        Tap(3, 2);
        Assert.Equal(BoardSkill.TapBomb, Shown);
        Tap(3, 3);
        game.Host.Run(0.4f);
        Assert.Equal(14, Moves);
        Rest();

        Put(VisualTags.Bomb, 3, 3);
        Put(VisualTags.Bomb, 4, 3);
        game.Host.Run(0.1f);
        Assert.Equal(BoardSkill.SwapBombs, Shown);
        Swap(4, 3, 3, 3);
        Rest();
        // 15 moves less one for the tapped rocket and one for the swapped bombs.
        Assert.Equal((13, BoardSkill.None), (Moves, Shown));
    }

    [Fact]
    public void Who_wants_something_else_twice_gets_it()
    {
        Enter(2);
        Put(VisualTags.RocketVertical, 0, 2);
        game.Host.Run(0.1f);
        // The first swap is held back by the lesson and leaves 15 moves. The same swap again goes
        // through and leaves 14.
        Swap(3, 2, 3, 3);
        Assert.Equal((15, BoardSkill.TapBomb), (Moves, Shown));
        Swap(3, 2, 3, 3);
        Rest();
        Assert.Equal(14, Moves);
        // What the swap has made may bring another lesson, so None would be too much to ask.
        Assert.NotEqual(BoardSkill.TapBomb, Shown);
    }

    [Fact]
    public void A_tap_on_a_bomb_is_never_lost_on_a_lesson()
    {
        // Another bomb does as well as the one that is lit.
        Enter(2);
        Put(VisualTags.RocketVertical, 0, 2);
        Put(VisualTags.RocketVertical, 5, 2);
        game.Host.Run(0.1f);
        Assert.Equal(BoardSkill.TapBomb, Shown);
        // The first bomb of the query is taken for the lit one, and the tap goes to the other:
        // with the first at x = 0 it lands on x = 5.
        var lit = game.Board!.World.Query<BombTypeComponent, PositionComponent>().First;
        Tap(game.Board.World.Get<PositionComponent>(lit).Position.X == 0 ? 5 : 0, 2);
        game.Host.Run(0.4f);
        Assert.Equal((14, BoardSkill.None), (Moves, Shown));
        Rest();

        // Two are to be swapped, and the player wants to tap one.
        Put(VisualTags.Bomb, 3, 3);
        Put(VisualTags.Bomb, 4, 3);
        game.Host.Run(0.1f);
        Assert.Equal(BoardSkill.SwapBombs, Shown);
        Tap(3, 3);
        // The first tap is held back, with 14 moves left and the lesson still open. The second one
        // sets the bomb off and leaves 13.
        Assert.Equal((14, BoardSkill.SwapBombs), (Moves, Shown));
        game.Host.Run(0.5f);
        Tap(3, 3);
        game.Host.Run(0.4f);
        Assert.Equal((13, BoardSkill.None), (Moves, Shown));

        // A booster is only pointed at.
        Enter(MissionOf("hammer"));
        Put(VisualTags.RocketVertical, 3, 3);
        game.Host.Run(0.1f);
        Assert.Equal(BoardSkill.MiniHammer, Shown);
        Tap(3, 3);
        game.Host.Run(0.4f);
        // A new game has 15 moves again. Here the very first tap counts, unlike under SwapBombs.
        Assert.Equal((14, BoardSkill.None), (Moves, Shown));
    }

    [Fact]
    public void A_lesson_interrupts_nobody_in_the_middle_of_a_swap()
    {
        Enter(2);
        // The pointer stays down until Release, and the rocket appears meanwhile: the lesson has
        // to wait although its reason is there.
        game.Host.Press(On(3, 2));
        Put(VisualTags.RocketVertical, 0, 2);
        game.Host.Run(0.1f);
        Assert.Equal(BoardSkill.None, Shown);
        // The step between moving and releasing lets the game see the pointer on the new cell
        // while it is still held.
        game.Stage.Input.Pointer = On(3, 3);
        game.Host.Step();
        game.Host.Release();
        game.Host.Run(0.3f);
        Assert.Equal(14, Moves);
        Rest();
        Assert.Equal(BoardSkill.TapBomb, Shown);
    }

    [Fact]
    public void Who_has_set_off_a_bomb_alone_is_never_told_how()
    {
        // No lesson explains bombs in this mission, so the player finds out alone. That must be
        // remembered in data for mission 2, where a rocket would otherwise bring TapBomb.
        Enter(WithoutLesson);
        Put(VisualTags.RocketVertical, 3, 3);
        Tap(3, 3);
        Rest();
        Enter(2);
        Put(VisualTags.RocketVertical, 3, 3);
        game.Host.Run(0.2f);
        Assert.Equal(BoardSkill.None, Shown);
    }

    [Fact]
    public void The_level_hints_at_its_first_move_only_until_one_is_made()
    {
        // Made without Enter and without lessons, so the hint comes from the level itself.
        game = new PlayedGame(goal: 99);
        game.EnterLevel();
        // Both queries are kept and asked again later, and they answer for the board as it is
        // then.
        var (marks, hint) = (game.Board!.World.Query<TutorialHintComponent>(), game.Board.World.Query<HintShownComponent>());
        Assert.True(game.Host.RunUntil(() => !hint.IsEmpty, 2));
        Assert.Equal(3, marks.Count);
        // Another one than it shows.
        new M3TestAdapter(game.Board).PutItem(VisualTags.RocketVertical, new(0, 0));
        Tap(0, 0);
        Assert.True(game.Host.RunUntil(() => hint.IsEmpty, 1));
        Assert.True(marks.IsEmpty);
        Rest();
        // The opening hint must not return at once. The ordinary one comes only after a longer
        // idle time: not within 2 after Rest, but within the 3 that follow.
        game.Host.Run(2);
        Assert.True(hint.IsEmpty);
        Assert.True(game.Host.RunUntil(() => !hint.IsEmpty, 3));
    }

    [Fact]
    public void A_lesson_comes_with_moves_that_were_bought()
    {
        Enter(2, moves: 1);
        Swap(3, 2, 3, 3);
        Assert.True(game.Host.RunUntil(() => Moves == 0, 1));
        // With 0 moves left a rocket brings no lesson. It is still there when AddMoves gives 5,
        // and then the lesson appears.
        Put(VisualTags.RocketVertical, 3, 3);
        Rest();
        Assert.Equal(BoardSkill.None, Shown);
        game.Board!.Mission.AddMoves(5);
        game.Host.Run(0.2f);
        Assert.Equal(BoardSkill.TapBomb, Shown);
    }

    [Fact]
    public void A_lesson_keeps_nobody_from_leaving_or_losing()
    {
        Enter(1, moves: 1);
        // Taken while the lesson is open, to see afterwards that it has gone with the level.
        var light = game.Stage.Find<M3TutorialDispatcher>()!.Object.GetBelow<LessonView>()!;
        game.Click("icon_pause");
        game.WaitForMap();
        Assert.Null(game.Stage.Find<GameSession>());
        Assert.False(light.IsAlive);

        // The same game goes on with its single move. The swap spends it, and the buttons for
        // giving up have to be reachable.
        game.EnterLevel();
        game.Host.Run(1);
        Swap(3, 2, 3, 3);
        game.Click("NO_MOVES_GIVE_UP");
        game.Click("icon_close");
        game.WaitForMap();
    }

    [Theory]
    [InlineData("\"twoBombs\"", "\"twoBobs\"", 5, "one of none, move")]
    [InlineData("LESSON_COMBO", "LESSON_COMO", 5, "no text LESSON_COMO")]
    [InlineData("\"at\": \"bomb\"", "\"at\": \"move\"", 4, "Only a bomb can be tapped")]
    public void A_mistake_in_a_lesson_fails_the_build_with_its_place(string right, string wrong, int line, string reason)
    {
        var (content, copy) = (Folder.Content(), ContentCopy.Of("lessons"));
        foreach (var path in Directory.GetFiles(content.Resolve("lessons/board")))
            copy.Write($"lessons/board/{Path.GetFileName(path)}", File.ReadAllText(path).Replace(right, wrong));
        // Read from the unchanged content, which must pass the check first. So a mistake found in
        // the copy comes from the replaced text.
        var library = LibrarySources.Read(content);
        Assert.Empty(BoardLessonCheck.Run(content, library));
        // The replacement is made in all files of the folder and may cause several mistakes, so
        // the one in bombs.jsonc is picked.
        var mistake = BoardLessonCheck.Run(copy, library).First(mistake => mistake.File == "lessons/board/bombs.jsonc");
        Assert.Equal(line, mistake.Line);
        Assert.Contains(reason, mistake.Reason);
        Directory.Delete(copy.Root, recursive: true);
    }

    [Theory]
    [InlineData("hammer", BoardSkill.MiniHammer, "items/miniHammerBooster")]
    [InlineData("gloves", BoardSkill.Gloves, "items/gloveBooster")]
    public void A_new_booster_is_shown_and_the_first_press_takes_it(string lesson, BoardSkill skill, string button)
    {
        Enter(MissionOf(lesson));
        Assert.Equal(skill, Shown);
        game.Click(button);
        game.Host.Run(0.2f);
        Assert.Equal(BoardSkill.None, Shown);
        // The press that ended the lesson has also taken the booster in hand. It is gone again
        // once used, the hammer by a tap and the gloves by a swap.
        Assert.False(game.Board!.World.Query<BoosterActiveComponent>().IsEmpty);
        if (skill == BoardSkill.MiniHammer)
            Tap(3, 3);
        else
            Swap(0, 2, 0, 3);
        game.Host.Run(0.2f);
        Assert.True(game.Board.World.Query<BoosterActiveComponent>().IsEmpty);
    }

    [Fact]
    public void When_the_first_room_is_done_the_next_one_is_told_of_once()
    {
        var mission = MissionOf("rooms");
        // The rooms are in the mission's own level, and 300 moves are meant to last for the whole
        // first room.
        Enter(mission, moves: 300, isOwnLevel: true);
        Assert.Equal(BoardSkill.None, Shown);
        var player = new M3TestAdapter(game.Board!);
        // The condition also plays: each time it is asked it makes a hinted move if no lesson is
        // open and the board can take one.
        Assert.True(game.Host.RunUntil(() =>
        {
            if (Shown == BoardSkill.None && player.CanMakeTurn)
                player.MakeHintedMove();
            return Shown == BoardSkill.Rooms;
        }, 300));
        game.Host.Run(0.3f);
        game.Host.Tap(game.Stage.Input.ScreenSize / 2);
        game.Host.Run(0.3f);
        Assert.Equal(BoardSkill.None, Shown);
        Enter(mission, isOwnLevel: true);
        Assert.Equal(BoardSkill.None, Shown);
    }

    /// CLOUDLIFT_PLAYERS=2000 for a thorough run.
    static readonly int Players = int.Parse(Environment.GetEnvironmentVariable("CLOUDLIFT_PLAYERS") ?? "3", CultureInfo.InvariantCulture);

    /// They touch anything, and close the game whenever they like.
    [Fact]
    public void Whatever_players_do_nobody_is_locked_in_a_lesson_and_nobody_is_taught_twice()
    {
        // One mission for each different lesson, the first that gives it.
        var missions = library.M3Tutorial.EachItem.Select(item => item.AssetName!).Distinct().Select(MissionOf).ToArray();
        var random = new Random(int.Parse(Environment.GetEnvironmentVariable("CLOUDLIFT_SEED") ?? "3", CultureInfo.InvariantCulture));
        for (var player = 0; player < Players; player++)
        {
            // known holds what this player has learned, over all missions. shown is the lesson
            // seen last, so that only a change is looked at.
            var (known, shown) = (new HashSet<BoardSkill>(), BoardSkill.None);
            foreach (var mission in missions)
            {
                Enter(mission, moves: 30, isOwnLevel: true);
                FinishRoom();
                var frames = random.Next(1200);
                for (var frame = 0; frame < frames && game.IsPlayed; frame++)
                {
                    if (random.Next(300) == 0)
                        Put(random.Next(2) == 0 ? VisualTags.Bomb : VisualTags.RocketVertical, 2 + random.Next(3), 2 + random.Next(3));
                    if (random.Next(20) == 0)
                        Touch(random);
                    game.Host.Step();
                    if (game.Stage.Find<M3TutorialDispatcher>() is null || Shown == shown)
                        continue;
                    // What was shown is either done, or has let go and may come again.
                    if (shown != BoardSkill.None && new LearnedSkills(game.Get<IPlayer>()).Has(shown))
                        known.Add(shown);
                    // None never gets into known, so a lesson that merely ends passes the
                    // assertion below.
                    shown = Shown;
                    Assert.False(known.Contains(shown), $"player {player}, mission {mission}: taught {shown} twice");
                }
                // The next game starts with no lesson seen. One that was open when this game
                // closed may rightly come again.
                shown = BoardSkill.None;
                if (!game.IsPlayed || game.Stage.Find<DialogsController>()!.IsAnyDialogActive || random.Next(2) == 0)
                    continue; // closed in the middle
                // Whoever stays and does what the board would hint gets a move, whatever the lesson wanted.
                var moves = Moves;
                // Ends when a move is counted or the level is won. 40 tries of 0.5 each are the
                // limit, after which the player counts as locked in.
                for (var tries = 0; Moves == moves && !game.Board!.Mission.IsWon; tries++)
                {
                    Assert.True(tries < 40, $"player {player}, mission {mission}: locked in {Shown}");
                    game.Host.Run(0.5f);
                    // A booster in hand would take the next touch. A tap on a booster button puts
                    // it away, whichever it is.
                    if (!game.Board.World.Query<BoosterActiveComponent>().IsEmpty)
                        game.Host.Tap(PlayedGame.PlaceOf(game.Stage.Find("items/miniHammerBooster")!));
                    var hints = game.Board.World.Query<HasMoveComponent, PositionComponent>().ToArray().Select(item =>
                        (game.Board.World.Get<PositionComponent>(item).Position, game.Board.World.Get<HasMoveComponent>(item).SwipeDirection)).ToArray();
                    // A hint with a direction is a swap: cell (3, 3) with way (0, -1) is swapped
                    // with (3, 2). If there is none, FirstOrDefault gives a way of Cell.Zero, and
                    // the first hint is tapped instead.
                    if (hints.FirstOrDefault(hint => hint.SwipeDirection != Cell.Zero) is var (cell, way) && way != Cell.Zero)
                        Swap(cell.X, cell.Y, cell.X + way.X, cell.Y + way.Y);
                    else if (hints.Length > 0)
                        Tap(hints[0].Position.X, hints[0].Position.Y);
                }
            }
            // The next player uses the same folder and has to start knowing nothing.
            game.Get<IPlayer>().BoardSkills = 0;
        }
    }

    /// Where there are several.
    void FinishRoom()
    {
        var world = game.Board!.World;
        if (world.Query<MultipleFrameComponent>().IsEmpty)
            return;
        // Rooms go on once the player has begun.
        game.Stage.Find<Match3SceneController>()!.Begin();
        game.Host.Step();
        // Brings the obstacles that can be reached down to one layer and marks them for
        // collecting, so one of 3 layers goes as fast as one of 1. ToArray is needed because Add
        // changes what the query finds.
        foreach (var obstacle in world.Query<LayerComponent, PositionComponent, AccessibleComponent>().ToArray())
        {
            world.Get<LayerComponent>(obstacle).Value = 1;
            world.Add(obstacle, game.Board.CollectDelays.WithShortDelay);
        }
    }

    void Touch(Random random)
    {
        // One touch in twelve lands anywhere on the screen. The others choose a cell from 0 to 6
        // each way: a third are taps, the rest drags to the next cell in x or y.
        if (random.Next(12) == 0)
            game.Host.Tap(new Vector2(random.NextSingle(), random.NextSingle()) * game.Stage.Input.ScreenSize);
        else if (game.Board is { World.IsAlive: true })
        {
            var (x, y) = (random.Next(7), random.Next(7));
            if (random.Next(3) == 0)
                Tap(x, y);
            else
                game.Host.Drag(On(x, y), random.Next(2) == 0 ? On(x + 1, y) : On(x, y + 1));
        }
    }
}
