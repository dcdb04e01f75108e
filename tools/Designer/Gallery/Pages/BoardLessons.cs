using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Scene;
using Cloudlift.Game;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Library;
using Cloudlift.Game.Match3;
using Cloudlift.Game.Match3.Tutorials;
using Cloudlift.Game.Model;
using Cloudlift.Game.Session;

namespace Cloudlift.Gallery.Pages;

/// A lesson on the board as the game gives it, in the first mission that has it, to a player who knows everything else.
/// It can be done by hand: `Designer page LookLessonBombEnglish`.
/// <param name="lesson">the file</param>
/// <param name="more">what must be there first</param>
abstract class LookBoardLesson(string lesson, BoardSkill skill, bool isRussian, Action<Board>? more = null) : Look
{
    [Inject] readonly Stage stage = null!;
    [Inject] readonly LibM3Tutorial lessons = null!;
    [Inject] readonly LibMissions missions = null!;
    [Inject] readonly IPayableMutable payable = null!;
    [Inject] readonly IPlayer player = null!;
    [Inject] readonly ILocalizationController localization = null!;

    public override IEnumerable<SceneObject> Build()
    {
        stage.Random.Restart(1);
        localization.SelectLanguage(isRussian ? "ru" : "en");
        foreach (var booster in (int[])[14, 15, 16])
            if (payable.GetItemAmount(booster) == 0)
                payable.ApplyReward(Reward.CreateWithItem(booster, 2));
        player.BoardSkills = 0;
        var skills = new LearnedSkills(player);
        foreach (var other in Enum.GetValues<BoardSkill>().Where(other => other != skill))
            skills.Add(other);
        var mission = lessons.EachItem.First(item => item.AssetName == lesson).MissionId;
        stage.SceneContainer.Bind<ILevelSession>(stage.Container.Inject(new GameSession(mission)));
        return
        [
            .. BoardScene.Build(new LevelLoader(missions[mission]!.Asset, false)), Match3SceneController.Build(), BoosterInGameController.Build(),
            DialogsController.Build(), M3TutorialDispatcher.Build(), new SceneObject("Player", new Start(more)),
        ];
    }

    /// Shows the level and lets the player begin, as the session does.
    sealed class Start(Action<Board>? more) : Component
    {
        [Inject] readonly Board board = null!;

        protected override void Created()
        {
            new M3TestAdapter(board).Lead();
            var touch = board.World.System<TouchControlSystem>();
            touch.InputEnabled = false;
            board.Camera.OnFirstShowFinished += () => After(0.5f, () =>
            {
                touch.InputEnabled = true;
                After(0.3f, () => more?.Invoke(board));
            });
        }
    }

    protected static void Put(Board board, params (VisualTags Kind, Cell Cell)[] items)
    {
        foreach (var (kind, cell) in items)
            new M3TestAdapter(board).PutItem(kind, cell);
    }
}

sealed class LookLessonSwap(bool isRussian) : LookBoardLesson("first-swap", BoardSkill.Swap, isRussian);

sealed class LookLessonBomb(bool isRussian) : LookBoardLesson("bombs", BoardSkill.TapBomb, isRussian,
    board => Put(board, (VisualTags.RocketVertical, new(3, 3))));

sealed class LookLessonTwoBombs(bool isRussian) : LookBoardLesson("bombs", BoardSkill.SwapBombs, isRussian,
    board => Put(board, (VisualTags.RocketVertical, new(3, 3)), (VisualTags.Bomb, new(4, 3))));

sealed class LookLessonHammer(bool isRussian) : LookBoardLesson("hammer", BoardSkill.MiniHammer, isRussian);
sealed class LookLessonGloves(bool isRussian) : LookBoardLesson("gloves", BoardSkill.Gloves, isRussian);
sealed class LookLessonBonusBar(bool isRussian) : LookBoardLesson("bonus-bar", BoardSkill.BonusBar, isRussian);

/// The first room is cleared at once, and the next one comes.
sealed class LookLessonRooms(bool isRussian) : LookBoardLesson("rooms", BoardSkill.Rooms, isRussian, board =>
{
    foreach (var obstacle in board.World.Query<LayerComponent, PositionComponent, AccessibleComponent>().ToArray())
    {
        board.World.Get<LayerComponent>(obstacle).Value = 1;
        board.World.Add(obstacle, board.CollectDelays.WithShortDelay);
    }
})
{
    public override float SecondsToPicture => 9;
}
