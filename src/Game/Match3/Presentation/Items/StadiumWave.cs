using Cloudlift.Engine.Entities;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Game.Match3;

/// Runs through the pieces from the lower left to the upper right: they pop up when the curtain opens,
/// and jump for joy when the last goal is reached and everything has come to rest.
public sealed class StadiumWave : Component, IUpdated
{
    /// Seconds from one diagonal line of cells to the next.
    const float Step = 0.022f;

    [Inject] readonly Board board = null!;
    bool isWon;

    protected override void Created()
    {
        board.LifeTime.OnMainLoopStart += () => Run(ItemMotion.Spawn, board.World.Query<PositionComponent, IItemView>());
        board.Mission.OnMissionGoalsDone += () => isWon = true;
    }

    public void Update()
    {
        if (!isWon || board.World.Query<IdleComponent>().IsEmpty)
            return;
        isWon = false;
        Run(ItemMotion.Cheer, board.World.Query<PositionComponent, IItemView, ItemMovableComponent>());
    }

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
