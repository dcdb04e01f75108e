using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3.Tutorials;

/// A step is over, or was given up: nothing of it stays on the board.
public sealed class TutorialEndSystem : BoardSystem
{
    Query end = null!, traces = null!;

    protected override void Created()
    {
        RequireMainLoop();
        end = Require<TutorialEndComponent>();
        traces = Find(Match.AnyOf(ComponentType.Of<TutorialActiveComponent>(), ComponentType.Of<TutorialStepEndComponent>(),
            ComponentType.Of<TutorialSwipeComponent>(), ComponentType.Of<TutorialDoubleClickComponent>()));
    }

    protected override void Update(float delta)
    {
        World.Destroy(traces);
        World.Destroy(end);
    }
}
