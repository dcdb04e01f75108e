using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;

namespace Cloudlift.Game.Match3;

/// The scene in which a level is played. It needs the core services and the sounds of the process.
public static class BoardScene
{
    public const string Name = "Match3";

    /// <param name="loader">brings the level: the session's, unless it names another one</param>
    /// <param name="more">what else belongs to the scene, such as the session's windows</param>
    public static SceneDefinition Create(LevelLoader? loader = null, params SceneObject[] more) =>
        new(Name, () => [.. Build(loader ?? new LevelLoader()), .. more]);

    /// The board with everything that shows it.
    public static IEnumerable<SceneObject> Build(LevelLoader loader) =>
    [
        new SceneObject("Camera", new Camera { Background = Match3GUIBackground.Sky }, new BoardCamera()),
        new SceneObject("Board", new WorldBridge(), loader, new BoardPointer(),
            new SceneObject("Background", new Match3GUIBackground()),
            new SceneObject("Field", new FieldGround(), new SandGround()),
            new SceneObject("Walls", new WallsViewController()),
            new SceneObject("Fixtures", new FixtureViews()),
            new SceneObject("Items", new M3VisualPool(), new StadiumWave(), new HeldPiece()),
            new SceneObject("Surroundings", new Match3Billboard()),
            new SceneObject("Crumbs", new Crumbs(), new Sparks(), new Passing()),
            new SceneObject("Waves", new CurveFieldController(), new ForceFieldController(), new FieldHighlights()),
            BoardEffects.Build(),
            new SceneObject("Bolides", new BolideVisualFactory(), new Passing())),
        new SceneObject("Sounds", new GuiSoundDispatcher(), new Match3SoundDispatcher()),
        LevelHud.Build(),
    ];
}
