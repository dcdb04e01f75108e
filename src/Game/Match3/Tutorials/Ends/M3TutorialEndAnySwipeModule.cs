using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3.Tutorials;

/// Any swap that counts as a move. One that lines up nothing goes back, and the player tries again.
sealed class M3TutorialEndAnySwipeModule : M3TutorialEndModuleBase
{
    Query swipes = null!, stepEnds = null!;

    protected override void Subscribe()
    {
        base.Subscribe();
        (swipes, stepEnds) = (World.Query<TutorialSwipeComponent>(), World.Query<TutorialStepEndComponent>());
        Dispatcher.Board.Mission.OnMoveChanged += ReactToValidMove;
    }

    public override void Unsubscribe()
    {
        base.Unsubscribe();
        Dispatcher.Board.Mission.OnMoveChanged -= ReactToValidMove;
    }

    protected override void Swiped(Cell start, Cell direction)
    {
        World.Destroy(swipes);
        World.Destroy(stepEnds);
        LetThrough(new TutorialSwipeComponent(start, start + direction), delay: float.PositiveInfinity);
        IsWaiting = false;
    }

    void ReactToValidMove(int moves)
    {
        if (stepEnds.IsEmpty)
            return;
        World.Get<TutorialStepEndComponent>(stepEnds.First).Delay = TimeOut;
        Dispatcher.Board.Mission.OnMoveChanged -= ReactToValidMove;
        Suspend();
    }

    World World => Dispatcher.Board.World;
}
