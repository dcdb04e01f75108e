using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// A search for one sort of move. The searches run one after the other, until one of them decides.
public abstract class MoveSearchSystem : BoardSystem
{
    Query active = null!, hintCountdown = null!, noMove = null!, tutorialHint = null!;

    protected override void Created()
    {
        RequireMainLoop();
        Require<IdleComponent>();
        Require<NeedMoveCheck>();
        Require(Frames.Playing);
        active = Find<ActiveComponent>();
        hintCountdown = Find<HintCountdownComponent>();
        noMove = Find<HasNoMoveComponent>();
        tutorialHint = Find<TutorialHintComponent>();
    }

    protected sealed override void Update(float delta)
    {
        if (active.IsEmpty && hintCountdown.IsEmpty && noMove.IsEmpty)
            Search();
    }

    protected abstract void Search();

    /// A tutorial points at items: no others may be hinted.
    protected bool IsTutorial => !tutorialHint.IsEmpty;

    /// One of the items of the move that was found. The direction is for the one to swap.
    protected void Hint(Entity item, Cell direction = default)
    {
        if (hintCountdown.IsEmpty)
            World.Create(new HintCountdownComponent());
        World.Add(item, new HasMoveComponent(direction));
    }
}
