using Cloudlift.Engine.Entities;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Game.Match3;

/// Runs through the pieces from the lower left to the upper right: they pop up when the curtain opens,
/// jump for joy when the last goal is reached and everything has come to rest, and hang their heads when no move is left.
public sealed class StadiumWave : Component, IUpdated
{
    /// Seconds from one diagonal line of cells to the next.
    const float Step = 0.022f;

    [Inject] readonly Board board = null!;
    bool isWon, isOut;

    protected override void Created()
    {
        board.LifeTime.OnMainLoopStart += () => Run(ItemMotion.Spawn, board.World.Query<PositionComponent, IItemView>());
        board.Mission.OnMissionGoalsDone += () => isWon = true;
    }

    public void Update()
    {
        if (!board.World.IsAlive)
            return;
        if (isWon && !board.World.Query<IdleComponent>().IsEmpty)
        {
            isWon = false;
            Run(ItemMotion.Cheer);
        }
        // They wake up again when moves are bought.
        if (isOut ? board.Mission.MovesCount > 0 : board.Mission.IsOutOfMoves)
        {
            isOut = !isOut;
            Run(isOut ? ItemMotion.Sigh : ItemMotion.Cheer);
        }
    }

    void Run(ItemMotion motion) => Run(motion, board.World.Query<PositionComponent, IItemView, ItemMovableComponent>());

    void Run(ItemMotion motion, Query items)
    {
        foreach (var item in items)
            if (board.World.Get<IItemView>(item) is M3ViewController view)
            {
                var place = board.World.Get<PositionComponent>(item).Position - board.Matrix.Min;
                view.AnimControl.Play(motion, Step * (place.X + place.Y));
            }
    }
}
