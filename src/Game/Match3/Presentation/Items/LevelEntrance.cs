using Cloudlift.Engine.Entities;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Game.Match3;

/// When the curtain opens, the pieces pop up one after the other, from the lower left to the upper right.
public sealed class LevelEntrance : Component
{
    /// Seconds from one diagonal line of cells to the next.
    const float Step = 0.022f;

    [Inject] readonly Board board = null!;

    protected override void Created() => board.LifeTime.OnMainLoopStart += Begin;

    void Begin()
    {
        foreach (var item in board.World.Query<PositionComponent, IItemView>())
            if (board.World.Get<IItemView>(item) is M3ViewController view)
            {
                var place = board.World.Get<PositionComponent>(item).Position - board.Matrix.Min;
                view.AnimControl.Play(ItemMotion.Spawn, Step * (place.X + place.Y));
            }
    }
}
