using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3.Tutorials;

/// Ends a step when the board has played its move and come to rest. The player needn't wait for that:
/// the board listens to them again as soon as the move is under way.
public sealed class TutorialStepSystem : BoardSystem
{
    Query stepEnd = null!, idle = null!, active = null!, gestures = null!, dispatcher = null!;

    protected override void Created()
    {
        RequireMainLoop();
        stepEnd = Require<TutorialStepEndComponent>();
        dispatcher = Require<M3TutorialDispatcher>();
        idle = Find<IdleComponent>();
        active = Find<TutorialActiveComponent>();
        gestures = Find(Match.AnyOf(ComponentType.Of<TutorialSwipeComponent>(), ComponentType.Of<TutorialDoubleClickComponent>()));
    }

    protected override void Update(float delta)
    {
        ref var end = ref World.Get<TutorialStepEndComponent>(stepEnd.First);
        end.Delay -= delta;
        if (float.IsFinite(end.Delay) && gestures.IsEmpty)
            World.Destroy(active);
        if (end.Delay >= 0 || idle.IsEmpty)
            return;
        World.Destroy(stepEnd);
        World.Get<M3TutorialDispatcher>(dispatcher.First).M3TutorialEnd?.Finish();
    }
}
