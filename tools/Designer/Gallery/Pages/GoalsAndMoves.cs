using Cloudlift.Engine.Entities;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Routines;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Match3;

namespace Cloudlift.Gallery.Pages;

/// The counters of a level in all their states: one goal is reached, things fly to another one, the last moves beat,
/// and the board is about to be mixed.
sealed class GoalsAndMoves : IGalleryPage
{
    public float SecondsToPicture => 1.35f;

    public IEnumerable<SceneObject> Build() => [.. BoardScene.Build(new LevelLoader("every-kind")), new SceneObject("Events", new LevelStart(), new Events())];

    sealed class Events : Component
    {
        [Inject] readonly Board board = null!;

        protected override void Started() => Run(Happen());

        IEnumerator<Wait> Happen()
        {
            var moves = board.World.Query<GoalMoveComponent, GoalAmountComponent>();
            yield return Wait.While(() => moves.IsEmpty); // a busy machine takes its time to load the level
            yield return Wait.Seconds(0.5f);
            board.World.Get<GoalAmountComponent>(moves.First).Value = 4;
            board.Mission.OnGoalsChanged(1, 0);
            board.Views.Banners.ShowHintAnim();
            for (var x = 0; x < 9; x++)
            {
                board.Flights.AddGoalBolide(new GoalBolide(0, ComponentType.Of<RedItemComponent>(), null, board.Positions.GetCellCenterPosition(new Cell(x, 1 + x % 3), 0)));
                yield return Wait.Seconds(0.09f);
            }
        }
    }
}
