using System.Numerics;
using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Engine.Hosting;

/// The whole game without a window, stepped by hand: for tests, autoplay and benchmarks.
/// The same seed, steps and touches always give the same game.
public sealed class HeadlessHost : GameHost
{
    public const float Frame = 1 / 60f;

    public HeadlessHost(int seed = 1, Folder? content = null, Folder? data = null) : base(content, data)
    {
        Stage.Random.Restart(seed);
        Assets.WaitForFiles = true;
    }

    public void Step(float seconds = Frame) => Stage.Step(seconds);

    /// Plays on, sixty frames a second.
    public void Run(float seconds)
    {
        for (var left = seconds; left > 0.0001f; left -= Frame)
            Step(Math.Min(left, Frame));
    }

    /// Plays on until something is so; false when it isn't after this many seconds.
    public bool RunUntil(Func<bool> condition, float atMost = 30)
    {
        for (var left = atMost; !condition(); left -= Frame)
        {
            if (left <= 0)
                return false;
            Step();
        }
        return true;
    }

    /// Shows a scene, complete with its first frame.
    public void Open(SceneDefinition scene)
    {
        Stage.Load(scene);
        Step(0);
        Step();
    }

    // ---- The player's hand. Places are pixels of the window, y up.

    public void Press(Vector2 at) => Stage.Input.Press(at);
    public void MoveTo(Vector2 at) => Stage.Input.Pointer = at;
    public void Release() => Stage.Input.Release();

    public void Tap(Vector2 at)
    {
        Press(at);
        Step();
        Release();
        Step();
    }

    public void Drag(Vector2 from, Vector2 to, float seconds = 0.1f)
    {
        Press(from);
        Step();
        for (var passed = Frame; passed < seconds; passed += Frame)
        {
            MoveTo(Vector2.Lerp(from, to, passed / seconds));
            Step();
        }
        MoveTo(to);
        Step();
        Release();
        Step();
    }
}
