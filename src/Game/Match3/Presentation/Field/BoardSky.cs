using System.Numerics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Game.Match3;

/// The sky behind the board: it fills the camera's view in any window, and a few clouds wander over it.
public sealed class BoardSky : Component, ILateUpdated
{
    public static readonly Color Top = Color.Parse("#8cd3ff"), Bottom = Color.Parse("#dff5e1");

    /// Places are shares of the view, speeds shares a second; near clouds are larger and faster.
    static readonly (float X, float Y, float Size, float Speed)[] Clouds =
    [
        (0.05f, 0.93f, 1.5f, 0.004f), (0.36f, 0.06f, 1.2f, 0.003f), (0.62f, 0.97f, 1f, 0.0025f), (0.93f, 0.88f, 2.3f, 0.006f), (0.8f, 0.1f, 1.5f, 0.004f),
    ];

    [Inject] readonly Pictures pictures = null!;

    readonly SceneObject[] clouds = new SceneObject[Clouds.Length];
    Camera camera = null!;

    protected override void Created()
    {
        camera = Stage.Find<Camera>() ?? throw new InvalidOperationException("The sky needs a camera");
        var mesh = new Mesh();
        foreach (var (x, y) in new[] { (-0.5f, -0.5f), (0.5f, -0.5f), (0.5f, 0.5f), (-0.5f, 0.5f) })
            mesh.Add(new Corner(new Vector2(x, y), Vector2.Zero, y > 0 ? Top : Bottom));
        mesh.AddTriangle(0, 1, 2);
        mesh.AddTriangle(0, 2, 3);
        Object.Add(new MeshRenderer(mesh) { SortingOrder = BoardOrder.Sky });
        for (var i = 0; i < clouds.Length; i++)
            Object.Parent!.Add(clouds[i] = new SceneObject("Cloud", new SpriteRenderer(pictures["effects/puff"]) { SortingOrder = BoardOrder.Sky + 1, Opacity = 0.95f })
            {
                Scale = new(Clouds[i].Size * 1.5f, Clouds[i].Size),
            });
    }

    public void LateUpdate()
    {
        var view = camera.WorldRect;
        Object.Position = new(view.Centre, 0);
        Object.Scale = view.Size;
        for (var i = 0; i < clouds.Length; i++)
        {
            var (x, y, size, speed) = Clouds[i];
            // A little beyond both sides, so that none appears or goes in view.
            var way = (x + speed * Time.UnscaledNow) % 1;
            var width = view.Width + 3 * size;
            clouds[i].Position = new(view.Centre.X + ((float)way - 0.5f) * width, view.Y + y * view.Height, 0);
        }
    }
}
