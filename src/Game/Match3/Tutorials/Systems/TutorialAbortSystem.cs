using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3.Tutorials;

/// Without a move left no lesson can go on: it goes out before the window about that opens, and no other begins.
public sealed class TutorialAbortSystem : BoardSystem
{
    Query mission = null!, start = null!, active = null!, dispatcher = null!;

    protected override void Created()
    {
        RequireMainLoop();
        active = Require<TutorialActiveComponent>();
        dispatcher = Require<M3TutorialDispatcher>();
        start = Find<TutorialStartComponent>();
        mission = Find<MissionGoalDone>();
    }

    protected override void Update(float delta)
    {
        if (!mission.IsEmpty && Board.Mission.MovesCount >= 1)
            return;
        World.Get<M3TutorialDispatcher>(dispatcher.First).Abort();
        World.Destroy(start);
        World.Destroy(active);
    }
}
