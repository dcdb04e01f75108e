using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// The moves of the level.
public static class MissionStepHelper
{
    /// One move less. MissionStepSystem looks after the rest.
    public static void DecMissionMoves(World world)
    {
        foreach (var moves in world.Query<GoalMoveComponent, GoalAmountComponent>())
            world.Get<GoalAmountComponent>(moves).Value--;
    }

    /// The player has made a move: the board may be mixed as often again as at the start.
    public static void SpendPlayerMove(World world)
    {
        foreach (var entity in world.Query<ReshuffleAttemptComponent>())
            world.Get<ReshuffleAttemptComponent>(entity).Renew();
        DecMissionMoves(world);
    }
}
