using Cloudlift.Engine.Entities;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Match3;

namespace Cloudlift.Gallery;

/// Plays a level by itself, to see how things move: always what the game would hint.
sealed class SelfPlayer : Component, IUpdated
{
    [Inject] readonly Board board = null!;
    float calm;

    public void Update()
    {
        calm = board.World.Query<HintCountdownComponent>().IsEmpty ? 0 : calm + Time.Delta;
        if (calm < 0.3f)
            return;
        calm = 0;
        var input = board.World.System<InputProcessSystem>();
        foreach (var item in board.World.Query<HasMoveComponent, PositionComponent>())
        {
            var (cell, direction) = (board.World.Get<PositionComponent>(item).Position, board.World.Get<HasMoveComponent>(item).SwipeDirection);
            if (direction != Cell.Zero)
                input.AddSwipe(cell, direction);
            else if (board.World.Has<BombTypeComponent>(item))
                input.AddClick(cell);
        }
    }
}
