/*
 * Matches the frame's click entities by cell against the items that can be set off, and marks each
 * hit for collection. TouchControlSystem destroys the clicks, so a tap has to be answered in the
 * frame it lives in. However many bombs are hit in one update, the player pays a single move.
 */
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// A tap sets a bomb off, and costs a move. Lessons tap, too, while the player may not.
public sealed class DoubleTouchSystem : BoardSystem
{
    Query taps = null!, tappable = null!, moves = null!;
    TouchControlSystem control = null!;

    protected override void Created()
    {
        RequireMainLoop();
        taps = Require(Match.All<ClickComponent, PositionComponent>().None<ControlBlockComponent>());
        Require(Goals.Open);
        control = World.System<TouchControlSystem>();
        moves = Require<GoalMoveComponent, GoalAmountComponent>();
        tappable = Find(Match.All<FieldItemComponent, AccessibleComponent, ItemDoubleClickableComponent, PositionComponent>()
            // One that is being swapped goes off when it arrives.
            .None<CollectHandlerComponent, ControlBlockComponent, SwipeToComponent>());
    }

    protected override void Update(float delta)
    {
        // Asks for IsOpen and not for InputAllowComponent, which is missing during a tutorial and
        // would shut out the taps of a lesson. The moves are therefore checked here as well.
        if (!control.IsOpen || World.Get<GoalAmountComponent>(moves.First).Value < 1)
            return;
        var wasTapped = false;
        foreach (var item in tappable)
            if (IsTapped(World.Get<PositionComponent>(item).Position))
            {
                wasTapped = true;
                SetOff(item);
            }
        // A tap on a cell without a matching item costs nothing; two taps on two bombs in one
        // update cost one move.
        if (!wasTapped)
            return;
        Board.PlayerInput.BombTapped();
        MissionStepHelper.SpendPlayerMove(World);
    }

    bool IsTapped(Cell cell)
    {
        foreach (var tap in taps)
            if (World.Get<PositionComponent>(tap).Position == cell)
                return true;
        return false;
    }

    void SetOff(Entity item)
    {
        // The item takes the carpet mark from the place it stands on at the moment of the tap.
        if (Board.Places.HasCarpet(World.Get<PositionComponent>(item).Position))
            World.Add<CarpetComponent>(item);
        // From here on the item no longer matches tappable, so another tap during the delay
        // neither restarts it nor costs a move.
        World.Add(item, new CollectHandlerComponent(Setting(M3Setting.DoubleTouchDelay)));
        World.Add<M3VisualDoubleClick>(item);
        World.Add(item, new ABPlayerUsedComponent(World.Get<BombTypeComponent>(item).Kind));
    }
}
