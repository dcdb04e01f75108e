using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// The gate of the player's moves: InputAllowComponent exists exactly while one may be made.
/// It also takes away the gestures of the last frame, so each lives for one frame.
public sealed class TouchControlSystem : BoardSystem
{
    Query mission = null!, moves = null!, activeBooster = null!, reshuffleActive = null!, activeTutorial = null!, allowInput = null!;
    Query doubleClicks = null!, clicks = null!, swipes = null!, glovesSwipes = null!;

    /// Switched by whoever leads the level: its session, a change of frames, its end.
    public bool InputEnabled { get; set; }

    /// The board answers to moves: nothing is being unpacked, left or mixed. Lessons and boosters may still want the gesture for themselves.
    public bool IsOpen => InputEnabled && reshuffleActive.IsEmpty;

    /// Until the session has shown the level for the first time; meanwhile it alone switches the input.
    public bool FirstIdle { get; set; } = true;

    protected override void Created()
    {
        RequireMainLoop();
        mission = Find<MissionGoalDone>();
        moves = Find<GoalMoveComponent, GoalAmountComponent>();
        activeBooster = Find<BoosterActiveComponent>();
        reshuffleActive = Find<ReshuffleProcessComponent>();
        activeTutorial = Find<TutorialActiveComponent>();
        allowInput = Find<InputAllowComponent>();
        doubleClicks = Find<DoubleClickComponent, PositionComponent>();
        clicks = Find<ClickComponent, PositionComponent>();
        swipes = Find<SwipeComponent, PositionComponent>();
        glovesSwipes = Find<SwipeGlovesComponent, PositionComponent>();
    }

    protected override void Update(float delta)
    {
        if (!IsAllowed())
            World.Destroy(allowInput);
        else if (allowInput.IsEmpty)
            World.Create(new InputAllowComponent());

        World.Destroy(doubleClicks);
        World.Destroy(clicks);
        World.Destroy(swipes);
        World.Destroy(glovesSwipes);
    }

    // The mission's own entity carries MissionGoalDone from the start.
    bool IsAllowed() => IsOpen && !mission.IsEmpty && activeBooster.IsEmpty && activeTutorial.IsEmpty
        && !moves.IsEmpty && World.Get<GoalAmountComponent>(moves.First).Value >= 1;
}
