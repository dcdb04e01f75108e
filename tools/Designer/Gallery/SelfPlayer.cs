using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Match3;

namespace Cloudlift.Gallery;

/// Plays a level by itself, to see how things move: always what the game would hint. Whoever touches the board plays on by hand.
sealed class SelfPlayer : Component, IUpdated
{
    [Inject] readonly Board board = null!;
    M3TestAdapter adapter = null!;
    float calm;

    protected override void Created() => adapter = new(board);

    public void Update()
    {
        if (Stage.Input.WasPressed)
            Enabled = false;
        calm = board.World.Query<HintCountdownComponent>().IsEmpty ? 0 : calm + Time.Delta;
        if (calm < 0.3f)
            return;
        calm = 0;
        adapter.MakeHintedMove();
    }
}
