using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

public static class Goals
{
    /// What is still to be collected. The player can move only while there is something.
    public static readonly Match Open = Match.All<MissionGoalComponent, MissionGoalActive>().None<GoalMoveComponent>();

    /// The component that marks what the goal asks for.
    public static ComponentType KindOf(in MissionGoalComponent goal) => ItemKinds.Of((VisualTags)goal.IntTag).Type!;

    /// Whether the player still has to collect items of this one's colour.
    public static bool AskFor(World world, Entity item)
    {
        if (!world.TryGet<SimpleItemComponent>(item, out var colour))
            return false;
        foreach (var goal in world.Query(Open))
            if (world.Get<MissionGoalComponent>(goal).IntTag == colour.TagInt)
                return true;
        return false;
    }

    /// Where things of this kind fly to: the first counter, if the level doesn't ask for them.
    public static int CounterOf(Board board, ComponentType kind) => Math.Max(0, board.ItemTypes.Goals.IndexOf(kind));
}
