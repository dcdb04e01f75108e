using System.Numerics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Map.Field;

namespace Cloudlift.Game.Map.Ground;

/// Land, and whatever lies on it for good, is costly to draw. Each piece of it is painted once, when the camera comes near,
/// and is a plain picture from then on.
public sealed class LandPainting(IslandShape shape, SceneObject subjects) : Component, ILateUpdated
{
    const int PerUnit = 128;
    const float Piece = 8;

    /// Seen by this painter alone.
    public static readonly LayerMask Painter = new(1u << 30);

    readonly List<Rect> unpainted = [];
    readonly SceneObject easel = new("Easel", new Camera { Size = Piece / 2, Enabled = false });

    protected override void Created()
    {
        for (var y = shape.Area.Top; y > shape.Area.Y; y -= Piece)
            for (var x = shape.Area.X; x < shape.Area.Right; x += Piece)
                if (new Rect(x, y - Piece, Piece, Piece) is var piece && shape.HasLand(piece))
                    unpainted.Add(piece);
        subjects.Active = false;
        Object.Add(subjects);
        Object.Add(easel);
    }

    void ILateUpdated.LateUpdate()
    {
        if (unpainted.Count == 0 || Camera.Main(Stage) is not { } camera)
            return;
        var view = camera.WorldRect;
        for (var i = unpainted.Count - 1; i >= 0; i--)
            if (unpainted[i].Overlaps(view))
            {
                Paint(unpainted[i]);
                unpainted.RemoveAt(i);
            }
        if (unpainted.Count == 0)
        {
            subjects.Destroy();
            easel.Destroy();
        }
    }

    void Paint(Rect piece)
    {
        var picture = new RenderTexture("Land", (int)(Piece * PerUnit), (int)(Piece * PerUnit));
        subjects.Active = true;
        easel.Position = new(piece.Centre, 0);
        easel.Need<Camera>().Render(picture, Painter, background: Color.Clear);
        subjects.Active = false;
        Object.Add(new SceneObject("Piece", new SpriteRenderer(new Sprite(picture) { PixelsPerUnit = PerUnit }) { SortingOrder = MapOrder.Ground + 1 }) { Position = new(piece.Centre, 0) });
    }
}
