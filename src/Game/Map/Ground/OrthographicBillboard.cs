using System.Numerics;
using Cloudlift.Engine.Drawing;

namespace Cloudlift.Game.Map.Ground;

/// Fills the view of every camera that sees it, wherever that looks: one colour for each corner, and a picture if there is one.
public sealed class OrthographicBillboard : Drawable
{
    static readonly Vector2[] places = [new(0, 1), new(1, 1), new(0, 0), new(1, 0)];

    readonly Mesh mesh = new();

    public Texture? Texture { get; set; }

    protected override Texture? MainTexture => Texture;

    /// Upper left, upper right, lower left, lower right.
    public void SetCorners(params ReadOnlySpan<Color> colours)
    {
        mesh.Clear();
        for (var i = 0; i < 4; i++)
            mesh.Add(new(places[i], new(places[i].X, 1 - places[i].Y), colours[i]));
        mesh.AddTriangle(0, 1, 2);
        mesh.AddTriangle(1, 3, 2);
    }

    protected override void Draw(DrawList list)
    {
        if (list.Camera is not { } camera)
            return;
        var view = camera.WorldRect;
        list.Use(Texture ?? Texture.White, Material, Own);
        list.Mesh(mesh, Matrix3x2.CreateScale(view.Size) * Matrix3x2.CreateTranslation(view.Min), Look);
    }
}
