/*
 * Times a window's first picture, reports memory with the large images shown, and compares the
 * processor time of 10,000 sprites drawn through the engine with that of direct Raylib calls.
 * Choose picks the sprites once for both ways; Scene turns them into objects for the stage, while
 * DrawStraight paints them from the copies that Textures loads. Both take their positions from
 * PlaceOf and their tints from the index modulo 6, so a change to one way must be made in the
 * other too. The window has to be open before any texture is loaded.
 */
using System.Diagnostics;
using System.Numerics;
using Cloudlift.Engine.Desktop;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Scene;
using Raylib_cs;
using Camera = Cloudlift.Engine.Drawing.Camera;
using Color = Cloudlift.Engine.Drawing.Color;

namespace Cloudlift.Benchmarks;

/// A window's start, its memory, and 10,000 sprites against the same ones drawn straight with the window library.
/// Needs a display; all times include what a software driver does.
static class DrawingBenchmark
{
    const int Count = 10_000, Frames = 60, Rounds = 5;
    static readonly string[] Atlases = ["board", "interface", "effects", "island"];

    public static void Run()
    {
        using var window = new GameWindow("Benchmark");
        window.IsPaced = false;
        // Looks only at the top level of the folder, so images in subfolders are left out. The
        // next line needs at least one file here.
        var atlases = Directory.GetFiles(window.Assets.Content.Resolve("art"), "*.png").Select(f => new Sprite(Texture.FromFile(f))).ToArray();
        Show(window, atlases[..1]);
        Console.WriteLine($"first picture {(DateTime.Now - Process.GetCurrentProcess().StartTime).TotalMilliseconds:0} ms after the start of the process");
        Show(window, atlases);
        // Four bytes a pixel, multiplied as long so that large images can't overflow; the shift by
        // 20 divides by 1,048,576. An image of 2048 x 2048 counts as 16 MB.
        Console.WriteLine($"{Process.GetCurrentProcess().WorkingSet64 >> 20} MB of memory with {atlases.Length} large images on the screen, {atlases.Sum(s => s.Texture.Width * s.Texture.Height * 4L) >> 20} MB of pixels");

        var sprites = Choose(window.Pictures);
        window.Stage.Load(new SceneDefinition("Sprites", () => Scene(sprites)));
        window.Step(0);
        window.Step(0);

        var straight = Textures(window);
        double ours = double.MaxValue, theirs = double.MaxValue;
        // The two ways take turns, so that a slow spell of the machine is likely to touch both,
        // and the lowest of five rounds counts for each.
        for (var round = 0; round < Rounds; round++)
        {
            ours = Math.Min(ours, Time(() => Paint(window)));
            theirs = Math.Min(theirs, Time(() => DrawStraight(sprites, straight)));
        }
        Console.WriteLine($"{ours:0.00} ms of work a frame through the game's layer ({window.Renderer.LastFrame.Commands} draw calls), {theirs:0.00} ms straight with the library: {ours / theirs:0.00} times");

        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < Frames; i++)
            Paint(window);
        // An integer division: fewer than 60 bytes over all 60 frames print as 0. Only this
        // thread's allocations are counted.
        Console.WriteLine($"{(GC.GetAllocatedBytesForCurrentThread() - before) / Frames} bytes allocated in a frame");
    }

    /// The whole of it: what hasn't changed isn't painted again by itself.
    static void Paint(GameWindow window)
    {
        window.Renderer.Refresh();
        window.Step(0);
        // A frame that painted nothing would make the engine look faster than it is.
        Measure.Expect(window.Renderer.HasDrawn, "the window painted nothing");
    }

    static void Show(GameWindow window, Sprite[] pictures)
    {
        window.Stage.Load(new SceneDefinition("Pictures", () =>
            [new SceneObject("Camera", new Camera()), .. pictures.Select(s => new SceneObject(s.Name, new SpriteRenderer(s)))]));
        window.Step(0);
        window.Step(0);
    }

    /// Of all processors together, so that a software driver's threads count and a busy machine does not.
    static double Time(Action frame)
    {
        // One call outside the measurement takes the work that only a first frame has.
        frame();
        var process = Process.GetCurrentProcess();
        var before = process.TotalProcessorTime;
        for (var i = 0; i < Frames; i++)
            frame();
        // Process keeps the values it has read; without Refresh the second reading could repeat
        // the first and the difference would be zero.
        process.Refresh();
        return (process.TotalProcessorTime - before).TotalMilliseconds / Frames;
    }

    /// In turn from each atlas.
    static Sprite[] Choose(Pictures pictures)
    {
        var atlases = Atlases.Select(a => pictures.All(a).ToArray()).ToArray();
        // The remainder picks the atlas and the quotient the sprite in it, starting over when the
        // atlas has no more. Index 9 gives atlas 1, "interface", and its sprite 2. An atlas
        // without sprites would end in a division by zero.
        return [.. Enumerable.Range(0, Count).Select(i => atlases[i % atlases.Length][i / atlases.Length % atlases[i % atlases.Length].Length])];
    }

    /// <summary>
    /// 125 sprites in a row, 10 apart, and 80 rows 8.5 apart, which keeps the centres between 15
    /// and 1255 across and 15 and 686.5 up. Index 130 is at 65, 23.5.
    /// </summary>
    static Vector2 PlaceOf(int index) => new(index % 125 * 10 + 15, index / 125 * 8.5f + 15);

    static IEnumerable<SceneObject> Scene(Sprite[] sprites)
    {
        // A unit is a pixel, so that both ways draw the same.
        yield return new SceneObject("Camera", new Camera { Size = 360, Background = Color.Black }) { Position = new(640, 360, 0) };
        for (var i = 0; i < sprites.Length; i++)
        {
            var sprite = new SpriteRenderer(sprites[i]);
            if (i % 6 == 1) sprite.Tint = Color.Parse("#ffc080");
            if (i % 6 == 3) sprite.Grey = 1;
            if (i % 6 == 5) sprite.Opacity = 0.5f;
            // The scale brings each sprite to a height of 24, the same as in DrawStraight: one
            // that is 48 high gets 0.5.
            yield return new SceneObject("Sprite", sprite) { Position = new(PlaceOf(i), 0), Scale = new(24 / sprites[i].Size.Y) };
        }
    }

    static Dictionary<Texture, Texture2D> Textures(GameWindow window)
    {
        var textures = new Dictionary<Texture, Texture2D>();
        foreach (var atlas in Atlases)
            foreach (var texture in window.Pictures.All(atlas).Select(s => s.Texture).Distinct())
            {
                // An atlas has one image of its own name, or several in a folder.
                var copy = Raylib.LoadTexture(window.Assets.Content.Resolve(texture.Name == atlas ? $"art/{atlas}.png" : $"art/{atlas}/{texture.Name}.png"));
                // Raylib returns an empty texture for a file it can't load instead of throwing, so
                // the width tells whether the image was found.
                Measure.Expect(copy.Width == texture.Width, $"the image {texture.Name} of {atlas} isn't where it is looked for");
                // Must come before the filter is set, since trilinear filtering blends between
                // mipmaps. The call updates the struct through the ref, so the copy is stored only
                // afterwards.
                Raylib.GenTextureMipmaps(ref copy);
                Raylib.SetTextureFilter(copy, TextureFilter.Trilinear);
                textures[texture] = copy;
            }
        return textures;
    }

    static void DrawStraight(Sprite[] sprites, Dictionary<Texture, Texture2D> textures)
    {
        Raylib.BeginDrawing();
        Raylib.ClearBackground(Raylib_cs.Color.Black);
        // Goes through all sprites once per texture, so that those sharing a texture are drawn in
        // succession and Raylib can batch them.
        foreach (var (ours, texture) in textures)
            for (var i = 0; i < sprites.Length; i++)
                if (sprites[i].Texture == ours)
                {
                    var (part, height) = (sprites[i].Rectangle, 24f);
                    var width = height * part.Width / part.Height;
                    var place = PlaceOf(i);
                    var tint = (i % 6) switch { 1 => new Raylib_cs.Color(255, 192, 128, 255), 5 => new Raylib_cs.Color(255, 255, 255, 128), _ => Raylib_cs.Color.White };
                    // Raylib counts y downwards, so a height of 15 becomes 705. Half the size as
                    // origin puts the sprite's centre on its place, as in the scene.
                    Raylib.DrawTexturePro(texture, new Rectangle(part.X, part.Y, part.Width, part.Height),
                        new Rectangle(place.X, 720 - place.Y, width, height), new Vector2(width / 2, height / 2), 0, tint);
                }
        Raylib.EndDrawing();
    }
}
