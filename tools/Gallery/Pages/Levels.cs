using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Match3;
using Cloudlift.Game.Match3.Levels;

namespace Cloudlift.Gallery.Pages;

/// A level on its board. It stands still for the picture, then it plays by itself: `gallery --film DIR LevelWalls`.
/// `gallery --size 600x900 LevelWalls` shows it in a narrow window.
abstract class LevelPage(string level, int seed = 1) : IGalleryPage
{
    [Inject] readonly Stage stage = null!;

    public float SecondsToPicture => 0.75f;

    public IEnumerable<SceneObject> Build()
    {
        stage.Random.Restart(seed);
        return [.. BoardScene.Build(new LevelLoader(level)), new SceneObject("Player", new LevelStart(), new SelfPlayer())];
    }
}

sealed class LevelPlain() : LevelPage("plain", seed: 8);
sealed class LevelColourGroups() : LevelPage("colour-groups");
sealed class LevelEveryKind() : LevelPage("every-kind");
sealed class LevelGravityAndTeleport() : LevelPage("gravity-and-teleport");
sealed class LevelHoles() : LevelPage("holes");
sealed class LevelNoMove() : LevelPage("no-move");
sealed class LevelStonesAndVases() : LevelPage("stones-and-vases");
sealed class LevelThreeColours() : LevelPage("three-colours");
sealed class LevelWalls() : LevelPage("walls");
