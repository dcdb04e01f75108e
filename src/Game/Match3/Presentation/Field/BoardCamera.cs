using System.Numerics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Mathematics;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Game.Match3;

/// Keeps the scene's camera over the part of the board that is played, whatever the shape of the window.
/// It sits on the camera's object.
public sealed class BoardCamera : Component, IInstaller, ILateUpdated
{
    // In cells: the room around the field or frame, which is always seen whole. A small one doesn't fill the window:
    // its pieces would look like another game's.
    static readonly Vector2 Smallest = new(8, 8);
    const float Room = 0.65f;

    // Of a jolt: how long it is felt, and how often it swings a second.
    const float JoltDuration = 0.35f;
    static readonly Vector2 JoltSwings = new(13, 17);

    [Inject] readonly Board board = null!;
    Camera camera = null!;
    float jolt, joltLeft;

    /// The part of the screen that nothing covers, from 0 to 1: the field keeps to its middle.
    public Rect Free { get; set; } = new(0, 0, 1, 1);

    public void Install(Container container) => container.Bind(this);

    /// Jolts the picture this far, in units. Jolts at the same time don't add up: the board stays readable.
    public void Shake(float strength)
    {
        if (strength >= jolt * joltLeft / JoltDuration)
            (jolt, joltLeft) = (strength, JoltDuration);
    }

    protected override void Created()
    {
        camera = Object.Need<Camera>();
        LateUpdate();
    }

    public void LateUpdate()
    {
        var frames = board.Level.FrameScheme;
        var field = frames.Frames.Count > 0 ? new Vector2(frames.SizeX, frames.SizeY) : new Vector2(board.Matrix.XLength, board.Matrix.YLength);
        var needed = (Vector2.Max(field, Smallest) + new Vector2(2 * Room)) * board.Positions.CellSize;
        camera.Size = Math.Max(needed.Y / Free.Height, needed.X / Free.Width / camera.Aspect) / 2;
        var offset = (new Vector2(0.5f) - Free.Centre) * camera.ViewSize;
        board.Camera.SetView(camera.ViewSize, offset);
        Object.Position = new(board.Camera.SeenPosition + offset + Jolt(), Object.Position.Z);
    }

    Vector2 Jolt()
    {
        if (joltLeft <= 0)
            return default;
        joltLeft -= Time.Delta;
        var left = Math.Max(0, joltLeft / JoltDuration);
        var swing = JoltSwings * (MathF.Tau * (JoltDuration - joltLeft));
        return new Vector2(MathF.Sin(swing.X), MathF.Cos(swing.Y)) * (jolt * left * left);
    }
}
