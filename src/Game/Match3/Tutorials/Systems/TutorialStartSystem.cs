using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3.Tutorials;

/// Whenever the board rests a lesson may begin, or go on with its next step.
public sealed class TutorialStartSystem : BoardSystem
{
    Query active = null!, stepEnd = null!, dispatcher = null!;

    protected override void Created()
    {
        RequireMainLoop();
        Require<IdleComponent>();
        Require<TutorialStartComponent>();
        dispatcher = Require<M3TutorialDispatcher>();
        active = Find<TutorialActiveComponent>();
        stepEnd = Find<TutorialStepEndComponent>();
    }

    protected override void Update(float delta)
    {
        if (active.IsEmpty && stepEnd.IsEmpty && World.Get<M3TutorialDispatcher>(dispatcher.First).StartTutorial())
            World.Create(new TutorialActiveComponent());
    }
}
