using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Match3;
using Cloudlift.Game.Match3.Levels;

namespace Cloudlift.Gallery.Pages;

/// A level on its board, as it stands when play begins. `gallery --size 600x900 Level` shows it in a narrow window.
abstract class LevelPage(string level) : IGalleryPage
{
    public float SecondsToPicture => 1;

    public IEnumerable<SceneObject> Build() => [.. BoardScene.Build(new LevelLoader(level)), new SceneObject("Start", new Start())];

    /// What the session does in the game.
    sealed class Start : Component
    {
        [Inject] readonly Board board = null!;

        protected override void Created()
        {
            board.LifeTime.OnMainLoopStart += board.Camera.ShowFields;
            board.Camera.OnFirstShowFinished += board.LifeTime.Play;
        }
    }
}

sealed class LevelPlain() : LevelPage("plain");
sealed class LevelColourGroups() : LevelPage("colour-groups");
sealed class LevelEveryKind() : LevelPage("every-kind");
sealed class LevelGravityAndTeleport() : LevelPage("gravity-and-teleport");
sealed class LevelHoles() : LevelPage("holes");
sealed class LevelNoMove() : LevelPage("no-move");
sealed class LevelStonesAndVases() : LevelPage("stones-and-vases");
sealed class LevelThreeColours() : LevelPage("three-colours");
sealed class LevelWalls() : LevelPage("walls");
