/*
 * Sets up a stage with one root canvas for the interface tests and plays the user's part. The
 * constructor gives the stage a window size before it places the canvas; after that, tests add
 * components below Root and send input, and each input is followed by one frame so that it takes
 * effect. Disposing it disposes the stage.
 */
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Engine.Tests.Interface;

/// A canvas without a window, and a hand that presses.
sealed class TestCanvas : IDisposable
{
    public readonly Stage Stage = new();
    public readonly SceneObject Root;
    public readonly Canvas Canvas = new();

    public TestCanvas(float width = 1920, float height = 1080)
    {
        Stage.Input.ScreenSize = new(width, height);
        Root = Stage.Place(new SceneObject("Canvas", Canvas));
    }

    public UserInterface All => UserInterface.Of(Stage);

    public T Add<T>(string name, T component, Area area, SceneObject? parent = null) where T : Component
    {
        // Without a parent the object goes below Root.
        Stage.Place(new SceneObject(name, area, component), parent ?? Root);
        return component;
    }

    public Area Add(string name, Area area, SceneObject? parent = null) => Add(name, new Patch(), area, parent).Area;

    public void Step(int frames = 1)
    {
        for (var i = 0; i < frames; i++)
            Stage.Step(1 / 60f);
    }

    public void Press(float x, float y)
    {
        // To put several inputs into one frame, use Stage.Input directly and call Step afterwards.
        Stage.Input.Press(new(x, y));
        Step();
    }

    public void Move(float x, float y)
    {
        Stage.Input.Pointer = new(x, y);
        Step();
    }

    public void Release()
    {
        Stage.Input.Release();
        Step();
    }

    public void Click(float x, float y)
    {
        Press(x, y);
        Release();
    }

    public void Click(Area area)
    {
        // ScreenBounds is in window pixels, as the input is.
        var middle = area.ScreenBounds.Centre;
        Click(middle.X, middle.Y);
    }

    public void Dispose() => Stage.Dispose();
}

