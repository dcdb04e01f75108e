using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Notices whether the frame holds anything more for a goal: if not, the goal doesn't keep the player here any longer.
/// <typeparam name="TGoal">marks the goal</typeparam>
/// <param name="wanted">what it asks for, if that isn't marked like the goal itself</param>
public sealed class MultipleGoalBaseSystem<TGoal>(Match? wanted = null) : BoardSystem
{
    Query goals = null!, left = null!, inner = null!, shared = null!;

    protected override void Created()
    {
        RequireMainLoop();
        Require<MultipleFrameComponent>();
        Require(Frames.Playing);
        goals = Require(Match.All<GoalAmountComponent, TGoal>().None<MissionGoalDone>());
        left = Find((wanted ?? Match.All<TGoal>()).And<AccessibleComponent, PositionComponent>());
        inner = Find(Match.All<FieldPlaceComponent, AccessibleComponent>().None<EdgePlaceComponent>());
        shared = Find<EdgePlaceComponent>();
    }

    protected override void Update(float delta)
    {
        // The next frame holds all of this one: what is here can't be told before its marks are gone.
        if (inner.IsEmpty && !shared.IsEmpty)
            return;
        var isDone = !IsSomethingLeft();
        foreach (var goal in goals)
            // More may have fallen in since.
            if (isDone)
                World.Add<FrameDoneComponent>(goal);
            else
                World.Remove<FrameDoneComponent>(goal);
    }

    bool IsSomethingLeft()
    {
        foreach (var item in left)
            if (Board.Places[World.Get<PositionComponent>(item).Position] is var place
                && World.Has<AccessibleComponent>(place) && !World.Has<EdgePlaceComponent>(place))
                return true;
        return false;
    }
}
