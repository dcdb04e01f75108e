using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Notices that the frame holds nothing more for a goal: the goal doesn't keep the player here any longer.
/// <typeparam name="TGoal">marks the goal</typeparam>
/// <param name="wanted">what it asks for, if that isn't marked like the goal itself</param>
public sealed class MultipleGoalBaseSystem<TGoal>(Match? wanted = null) : BoardSystem
{
    Query goals = null!, left = null!;

    protected override void Created()
    {
        RequireMainLoop();
        Require<MultipleFrameComponent>();
        Require(Frames.Playing);
        goals = Require(Match.All<GoalAmountComponent, TGoal>().None<FrameDoneComponent, MissionGoalDone>());
        left = Find((wanted ?? Match.All<TGoal>()).And<AccessibleComponent, PositionComponent>());
    }

    protected override void Update(float delta)
    {
        foreach (var item in left)
            if (Board.Places[World.Get<PositionComponent>(item).Position] is var place && World.Has<AccessibleComponent>(place) && !World.Has<EdgePlaceComponent>(place))
                return;
        foreach (var goal in goals)
            World.Add<FrameDoneComponent>(goal);
    }
}
