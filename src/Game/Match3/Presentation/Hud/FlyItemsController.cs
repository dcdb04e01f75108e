/*
 * Puts a picture on its way for each goal flight that the board starts. Show hands the flight and
 * the icon of the goal's slot to a new GoalFlyItem, which moves the picture and destroys it when
 * the flight is over.
 */
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Game.Match3;

/// Shows what was collected for a goal on its way from the board to its slot.
public sealed class FlyItemsController : Component
{
    [Inject] readonly Board board = null!;
    [Inject] readonly IGoalTarget goalTarget = null!;

    protected override void Created() => board.Flights.Started += Show;
    protected override void Destroyed() => board.Flights.Started -= Show;

    void Show(Flight flight)
    {
        if (flight is not GoalFlight goal)
            return;
        // No active slot has this index, as with a goal beyond the last slot: it is logged, and
        // the flight goes on without a picture.
        if (goalTarget.GetTarget(goal.Bolide.GoalId) is not { } target)
        {
            Log.Error($"Incorrect goal info {goal.Bolide.GoalId}");
            return;
        }
        Object.Add(new SceneObject("GoalFlyItem", new Area(), new Picture { KeepsAspect = true, TakesPointer = false }, new GoalFlyItem(goal, target.Icon)));
    }
}
