using System.Numerics;
using Cloudlift.Engine.Animation;
using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Drawing.Particles;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;
using Cloudlift.Engine.Sound;

namespace Cloudlift;

/// A still life of the game: sky, board and pieces that drop in. Stands here until the board itself opens first.
sealed class FirstScene : Component
{
    public static readonly SceneDefinition Definition = new("First", () => [new SceneObject("First", new FirstScene())]);

    const int Columns = 9, Rows = 8;

    /// From the top row down.
    static readonly string[] Board =
    [
        "rgbycvrgb", "gb>rvcgyr", "bycvrbyvc", "yrgbcorbv", "cvyrgbycr", "rgcybvgrb", "v*rcgyc@g", "gycvbrBBB",
    ];

    static readonly Dictionary<char, string> Pieces = new()
    {
        ['r'] = "chip_red", ['g'] = "chip_green", ['b'] = "chip_blue", ['y'] = "chip_yellow", ['c'] = "chip_cyan", ['v'] = "chip_violet",
        ['>'] = "rocket", ['o'] = "bomb", ['*'] = "fly", ['@'] = "diskoBall", ['B'] = "Box_1",
    };

    [Inject] readonly Pictures pictures = null!;
    [Inject] readonly AssetStore assets = null!;

    protected override void Created()
    {
        Add(new SceneObject("Camera", new Camera { Size = 5.14f, Background = Color.Parse("#a5dbf7") }));
        Add(Sky());
        foreach (var (x, y, size, speed) in new[] { (-6.5f, 4.4f, 1.5f, 0.05f), (6.6f, 3.9f, 2.3f, 0.08f), (5.6f, -4.1f, 1.4f, 0.03f), (-2f, 4.9f, 1f, 0.04f) })
            Add(new SceneObject("Cloud", new SpriteRenderer(pictures["effects/puff"]) { SortingOrder = -8, Opacity = 0.95f }, new Drift(speed))
            {
                Position = new(x, y, 0), Scale = new(size * 1.5f, size),
            });
        Add(BoardObject());
        Add(Goals());
        PlayMusic();
    }

    void Add(SceneObject part) => Object.Add(part);

    static SceneObject Sky()
    {
        var (top, bottom) = (Color.Parse("#8cd3ff"), Color.Parse("#dff5e1"));
        var mesh = new Mesh();
        foreach (var (x, y) in new[] { (-20f, -5.2f), (20f, -5.2f), (20f, 5.2f), (-20f, 5.2f) })
            mesh.Add(new Corner(new Vector2(x, y), Vector2.Zero, y > 0 ? top : bottom));
        mesh.AddTriangle(0, 1, 2);
        mesh.AddTriangle(0, 2, 3);
        return new SceneObject("Sky", new MeshRenderer(mesh) { SortingOrder = -10 });
    }

    SceneObject BoardObject()
    {
        var board = new SceneObject("Board", new SpriteRenderer(pictures["interface/panel_blue"])
        {
            SortingOrder = -5, Size = new Vector2(Columns + 0.5f, Rows + 0.5f), BorderScale = 1 / 160f, Opacity = 0.95f,
        }) { Position = new(1.4f, 0, 0), Scale = new(1.08f) };
        for (var row = 0; row < Rows; row++)
            for (var column = 0; column < Columns; column++)
            {
                var place = new Vector3(column - (Columns - 1) / 2f, (Rows - 1) / 2f - row, 0);
                board.Add(new SceneObject("Cell", new SpriteRenderer(pictures["board/cell_light"]) { SortingOrder = -4 }) { Position = place });
                var piece = new SceneObject("Piece", new SpriteRenderer(pictures[$"board/{Pieces[Board[row][column]]}"])) { Position = place };
                piece.Add(new DropIn((Rows - row) * 0.05f + column * 0.03f));
                board.Add(piece);
            }
        return board;
    }

    static SceneObject Goals()
    {
        var brown = Color.Parse("#7a4a1e");
        var panel = new SceneObject("Goals", Area.At(Anchors.TopLeft, 60, -90, 420, 500), new Picture("interface/panel"),
            new SceneObject("Title", Area.At(Anchors.Top, 0, -30, 360, 80), new Label("Goals") { Font = "Nunito-Black", FontSize = 52, Color = brown }));
        foreach (var (row, picture, count) in new[] { (0, "board/chip_red", 12), (1, "board/Box_1", 3), (2, "board/wheel_vase_3", 2) })
        {
            panel.Add(new SceneObject("Picture", Area.At(Anchors.TopLeft, 70, -125 - row * 110, 96, 96), new Picture(picture)));
            panel.Add(new SceneObject("Count", Area.At(Anchors.TopLeft, 210, -125 - row * 110, 150, 96), new Label($"{count}")
            {
                Font = "Nunito-Black", FontSize = 56, Color = brown,
            }));
        }
        var moves = new SceneObject("Moves", Area.At(Anchors.TopLeft, 175, -560, 190, 198), new Picture("interface/round_orange"),
            new SceneObject("Count", Area.Fill(), new Label("24") { Font = "Nunito-Black", FontSize = 76, OutlineWidth = 4, OutlineColor = Color.Parse("#c85a10") }));
        return new SceneObject("Hud", new Canvas(), panel, moves);
    }

    void PlayMusic()
    {
        var music = Object.Add(new AudioSource { Loop = true, Volume = 0.4f });
        foreach (var file in Directory.Exists(assets.Content.Resolve("sounds/music")) ? Directory.GetFiles(assets.Content.Resolve("sounds/music"), "*.ogg") : [])
            music.Clip ??= AudioClip.FromFile(file);
        music.Play();
    }

    /// Clouds wander off to the right and come back from the left.
    sealed class Drift(float speed) : Component, IUpdated
    {
        public void Update()
        {
            var place = Object.Position;
            place.X += speed * Time.Delta;
            if (place.X > 12)
                place.X = -12;
            Object.Position = place;
        }
    }

    /// Falls from above the board and lands like a soft toy.
    sealed class DropIn(float delay) : Component
    {
        protected override void Created()
        {
            var home = Object.Position;
            var fall = new Curve((0, 9), (delay, 9), (delay + 0.45f, 0, Ease.In), (delay + 0.55f, 0.12f, Ease.Out), (delay + 0.65f, 0, Ease.In));
            var wide = new Curve((0, 1), (delay + 0.43f, 1), (delay + 0.5f, 1.14f), (delay + 0.75f, 1));
            Run(Steps());

            IEnumerator<Engine.Routines.Wait> Steps()
            {
                for (var time = 0f; time < fall.Length + 0.1f; time += Time.Delta)
                {
                    Object.Position = home with { Y = home.Y + fall.Evaluate(time) };
                    Object.Scale = new(wide.Evaluate(time), 2 - wide.Evaluate(time));
                    yield return Engine.Routines.Wait.Frame;
                }
                Object.Position = home;
                Object.Scale = Vector2.One;
            }
        }
    }
}
