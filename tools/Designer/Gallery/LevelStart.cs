using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Match3;

namespace Cloudlift.Gallery;

/// Shows the level and begins to play, as the session does in the game.
sealed class LevelStart : Component
{
    [Inject] readonly Board board = null!;

    protected override void Created() => new M3TestAdapter(board).Lead();
}
