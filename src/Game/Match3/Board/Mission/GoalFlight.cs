using System.Numerics;
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Something collected for a goal.
/// <param name="GoalId">the goal's place in the level's list</param>
/// <param name="ItemType">the goal's kind</param>
/// <param name="SpriteSource">the view whose own picture flies, or null for the goal's icon</param>
/// <param name="ConditionalTag">the colour of a tray's berry</param>
public readonly record struct GoalBolide(int GoalId, ComponentType ItemType, IItemView? SpriteSource, Vector3 StartPosition,
    VisualTags ConditionalTag = VisualTags.None)
{
    /// Seconds before it leaves.
    public float Delay { get; init; }
}

/// Flies to the goal's counter and counts it down on arrival.
public sealed class GoalFlight : Flight
{
    // A fresco is first lifted out of the ground.
    const float Seconds = 0.7f, FrescoSeconds = 1.2f;

    // What is collected together leaves at once and arrives one after the other, so that each can be seen and counted.
    const float Apart = 0.045f, MostApart = 0.4f;

    readonly Board board;
    readonly Entity marker;
    readonly float wait;

    /// <param name="ahead">how many others have started in the same frame</param>
    internal GoalFlight(Board board, in GoalBolide bolide, int ahead)
    {
        this.board = board;
        Bolide = bolide;
        // Only they fly as they are.
        var isFresco = bolide.SpriteSource != null;
        wait = bolide.Delay;
        Duration = wait + (isFresco ? FrescoSeconds : Seconds) + Math.Min(ahead * Apart, MostApart);
        // The next frame of a large level waits for these, but not for frescos.
        if (!isFresco)
            marker = board.World.Create(new GoalFlyBolideMarker());
    }

    public GoalBolide Bolide { get; }

    /// From 0 to 1: what has a delay stays on its cell meanwhile.
    protected override float ProgressAt(float time) => Math.Clamp((time - wait) / (Duration - wait), 0, 1);

    protected override void Moved()
    {
        if (Progress < 1)
            return;
        IsOver = true;
        var world = board.World;
        world.Destroy(marker);
        // Found by kind: a goal has one entity with the kind's own component.
        var goal = world.Query(Match.All<MissionGoalComponent, GoalAmountComponent, AnalyticGoalComponent>().And(Bolide.ItemType)).First;
        // More may be on their way than are still missing.
        if (goal.IsNull || world.Get<GoalAmountComponent>(goal).Value <= 0)
            return;
        var left = --world.Get<GoalAmountComponent>(goal).Value;
        world.Get<AnalyticGoalComponent>(goal).GoalLeft = left;
        board.Mission.OnGoalsChanged(Bolide.GoalId, left);
    }
}

public static class GoalFlights
{
    /// A collected item on its way to its goal.
    public static void AddGoalBolide(this BoardFlights flights, in GoalBolide bolide)
    {
        var ahead = 0;
        foreach (var flight in flights.Flying)
            ahead += flight is GoalFlight { Elapsed: 0 } ? 1 : 0;
        flights.Start(new GoalFlight(flights.Board, bolide, ahead));
    }
}
