using System.Numerics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Game.Match3;

/// Dims what lies around the frame that is played, and draws the frame's border. It travels with the look from frame to frame.
/// On a side that the level leaves open nothing is dimmed.
public sealed class Match3Billboard : Component, ILateUpdated
{
    /// Far any window.
    const float Far = 60;

    /// Of the frame's corners, and how many pieces they are drawn with.
    const float Radius = 0.42f;
    const int CornerSteps = 12;

    static readonly Color Border = Color.Parse("#fff6e0"), Dusk = Color.Parse("#0b1f45");

    /// From the frame's cells outwards, in units: a border with soft edges, and the dusk.
    static readonly (float Distance, Color Tint)[] Bands =
    [
        (0.1f, Border.WithAlpha(0)), (0.13f, Border), (0.18f, Border), (0.21f, Dusk.WithAlpha(0.4f)),
        (0.6f, Dusk.WithAlpha(0.66f)), (Far, Dusk.WithAlpha(0.66f)),
    ];

    [Inject] readonly Board board = null!;
    [Inject] readonly IFinite loader = null!;

    readonly Mesh mesh = new();

    protected override void Created() => loader.OnLoadFinish += Build;

    public void LateUpdate() => Object.Position = new(board.Camera.SeenPosition, 0);

    void Build()
    {
        var frames = board.Level.FrameScheme;
        if (frames.Frames.Count == 0)
            return;
        var half = new Vector2(frames.SizeX, frames.SizeY) * board.Positions.CellSize / 2;
        for (var i = 1; i < Bands.Length; i++)
            AddRing(half, Bands[i - 1], Bands[i]);
        Object.Add(new MeshRenderer(mesh) { SortingOrder = BoardOrder.Dusk });
    }

    void AddRing(Vector2 half, (float Distance, Color Tint) inner, (float Distance, Color Tint) outer)
    {
        const int corners = 4 * (CornerSteps + 1);
        var first = mesh.Corners.Length;
        for (var i = 0; i < corners; i++)
        {
            mesh.Add(new Corner(Outline(half, inner.Distance, i), default, inner.Tint));
            mesh.Add(new Corner(Outline(half, outer.Distance, i), default, outer.Tint));
        }
        for (var i = 0; i < corners; i++)
        {
            var (a, b) = (first + 2 * i, first + 2 * ((i + 1) % corners));
            mesh.AddTriangle(a, a + 1, b);
            mesh.AddTriangle(b, a + 1, b + 1);
        }
    }

    /// A point of the rounded outline, counter-clockwise from its right side on.
    Vector2 Outline(Vector2 half, float distance, int index)
    {
        var (quarter, step) = (index / (CornerSteps + 1), index % (CornerSteps + 1));
        var (sin, cos) = MathF.SinCos(MathF.PI / 2 * (quarter + step / (float)CornerSteps));
        var corner = new Vector2(quarter is 0 or 3 ? 1 : -1, quarter < 2 ? 1 : -1);
        var isClosed = board.Level.FrameBorder;
        var away = new Vector2((corner.X > 0 ? isClosed.Right : isClosed.Left) ? 0 : Far, (corner.Y > 0 ? isClosed.Top : isClosed.Bottom) ? 0 : Far);
        return corner * (half - new Vector2(Radius) + away) + new Vector2(cos, sin) * (Radius + distance);
    }
}
