using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

public static class Goals
{
    /// What is still to be collected. The player can move only while there is something.
    public static readonly Match Open = Match.All<MissionGoalComponent, MissionGoalActive>().None<GoalMoveComponent>();

    /// The component that marks what the goal asks for.
    public static ComponentType KindOf(in MissionGoalComponent goal) => ItemKinds.Of((VisualTags)goal.IntTag).Type!;
}
