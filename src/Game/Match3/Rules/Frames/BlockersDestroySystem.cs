using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Ends a frame that holds nothing more for any open goal: what still stands in the way there is cleared.
public sealed class BlockersDestroySystem : BoardSystem
{
    Query activeFrame = null!, goalsHere = null!, doneHere = null!, blockers = null!;
    TouchControlSystem touchControlSystem = null!;

    protected override void Created()
    {
        RequireMainLoop();
        Require<MultipleFrameComponent>();
        Require<IdleComponent>();
        Require(Goals.Open);
        activeFrame = Require(Frames.Playing);
        goalsHere = Find(Frames.GoalsHere);
        doneHere = Require(Match.All<GoalAmountComponent, FrameDoneComponent>().None<GoalMoveComponent>());
        blockers = Find(Match.All<PositionComponent, LayerComponent, AccessibleComponent>()
            .Any<FieldTopEffectComponent, ObstacleItemComponent, EffectItemComponent>().None<ItemMovableComponent, CollectHandlerComponent>());
        touchControlSystem = World.System<TouchControlSystem>();
    }

    protected override void Update(float delta)
    {
        var frame = activeFrame.First;
        // After the last frame play goes on where it is.
        if (!goalsHere.IsEmpty || !Board.Camera.HasFrame(World.Get<ActiveFrameComponent>(frame).Id + 1))
            return;
        // The next frame switches the input on again, also when this one is left before the first move.
        (touchControlSystem.InputEnabled, touchControlSystem.FirstIdle) = (false, false);
        foreach (var blocker in blockers)
            if (Board.Places[World.Get<PositionComponent>(blocker).Position] is var place
                && World.Has<AccessibleComponent>(place) && !World.Has<EdgePlaceComponent>(place))
            {
                // One hit takes it whole.
                World.Get<LayerComponent>(blocker).Value = 1;
                World.Add(blocker, Board.CollectDelays.WithShortDelay);
            }
        World.Remove<FrameDoneComponent>(doneHere);
        World.Add<DelayedTransferReadyComponent>(frame);
    }
}
