/*
 * Checks that painting only the changed parts of the window gives the same picture as painting all
 * of it. Spots stands in for the graphics device and remembers, on a coarse grid, which textures
 * were painted at each place and in which order. A Renderer is tied to a stage and such a device,
 * and stepping the stage makes it paint. Most tests change the scene, step, copy the window, call
 * Refresh, step again and compare the two; others count the painted spots.
 */
using System.Numerics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Mathematics;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Engine.Tests;

public class NewPartsTests
{
    /// Keeps what can be seen at some places of the window, and how much was painted.
    sealed class Spots(Vector2 size) : IDrawDevice
    {
        /// <summary>
        /// Window pixels from one spot to the next, across and down. A window of 640 x 384 has 160
        /// x 96 = 15360 spots.
        /// </summary>
        public const int Apart = 4;

        /// <summary>
        /// One grid for each render target, found by its name; "" is the window. A spot holds the
        /// names and tints painted there from bottom to top, so two pictures are equal only if the
        /// order is the same too.
        /// </summary>
        readonly Dictionary<string, string[]> targets = [];
        public string[] Window => On("");
        public int Painted;

        string[] On(string target) => targets.TryGetValue(target, out var spots) ? spots
            : targets[target] = [.. Enumerable.Repeat("", (int)(size.X / Apart) * (int)(size.Y / Apart))];

        public void Draw(DrawList list, RenderTexture? target, Color? clear)
        {
            var spots = On(target?.Name ?? "");
            for (var i = 0; i < spots.Length; i++)
            {
                // The middle of the spot in pixels. With 160 spots in a row, spot 161 is the
                // second of the second row, at (1.5, 1.5) * 4 = (6, 6).
                var at = new Vector2(i % (int)(size.X / Apart) + 0.5f, i / (int)(size.X / Apart) + 0.5f) * Apart;
                // Spots outside the part being painted keep what they hold and are not counted.
                // Painted therefore measures the area that was touched, whatever number of quads
                // fell on it.
                if (list.Within is { } part && !part.Contains(at))
                    continue;
                Painted++;
                if (clear is not null)
                    spots[i] = "";
                // Each quad has six indices, and the first and third point to opposite corners,
                // which is enough for upright rectangles. A missing clip lets everything pass. An
                // ordinary texture is added to the spot, while a render texture replaces it with
                // that target's own spot, as both grids have the same size.
                foreach (var command in list.Commands)
                    foreach (var quad in list.Indices.Slice(command.FirstIndex, command.IndexCount).ToArray().Chunk(6))
                        if (Rect.Between(list.Vertices[command.FirstVertex + quad[0]].Place, list.Vertices[command.FirstVertex + quad[2]].Place).Contains(at)
                            && command.Clip?.Contains(at) != false)
                            spots[i] = command.Texture is RenderTexture picture ? On(picture.Name)[i] : $"{spots[i]} {command.Texture.Name}{list.Vertices[command.FirstVertex + quad[0]].Look.Tint:x}";
            }
        }

        public void Show(RenderTexture picture) => On(picture.Name).CopyTo(Window, 0);

        public void Show(RenderTexture picture, List<Rect> parts)
        {
            // Only spots within the given parts are copied; elsewhere the window keeps its old
            // content, so a part that the renderer forgets shows up as a difference.
            for (var i = 0; i < Window.Length; i++)
                if (new Vector2(i % (int)(size.X / Apart) + 0.5f, i / (int)(size.X / Apart) + 0.5f) * Apart is var at && parts.Exists(part => part.Contains(at)))
                    Window[i] = On(picture.Name)[i];
        }

        public Task Prepare(Texture texture) => Task.CompletedTask;
        public void Release(Texture texture) { }
        public byte[] Read(RenderTexture? source, out int width, out int height) => throw new NotSupportedException();
    }

    /// Something changes in each frame, or now and then below a bird.
    [Theory]
    [InlineData(1, 7)]
    [InlineData(4, 27)]
    public void Only_what_is_new_is_painted_and_nothing_remains_of_what_was_there(int framesToChange, int framesToLook)
    {
        // The fixed seed makes every run go through the same changes.
        var (world, chance) = (new Stage(), new Random(3));
        world.Input.ScreenSize = new(640, 384);
        var spots = new Spots(world.Input.ScreenSize);
        var drawing = new Renderer(world, spots);
        world.Place(new SceneObject("Camera", new Camera { Background = Color.Black }));
        Sprite[] pictures = [.. "abc".Select(name => new Sprite(Texture.FromPixels(name.ToString(), 10, 10)) { PixelsPerUnit = 10 })];
        Vector3 Somewhere() => new(chance.NextSingle() * 16 - 8, chance.NextSingle() * 10 - 5, chance.Next(100));
        List<SpriteRenderer> things = [];
        for (var i = 0; i < 30; i++)
        {
            things.Add(new SpriteRenderer(pictures[i % 3]) { SortingOrder = i % 4 });
            world.Place(new SceneObject("Thing", things[i]) { Position = Somewhere(), Scale = new(0.5f + 2 * chance.NextSingle()) });
        }
        var bird = new SceneObject("Bird", new SpriteRenderer(pictures[0]) { SortingOrder = 9 });
        world.Place(bird);
        // The first frames have to paint everything, so they run before the counting starts.
        world.Step(0.01f);
        world.Step(0.01f);
        // Counts the frames that painted less than half of the window.
        var parts = 0;
        for (var frame = 0; frame < 150; frame++)
        {
            if (framesToChange > 1)
                bird.Position = new(MathF.Sin(frame * 0.1f) * 6, 0, 0);
            var thing = things[chance.Next(things.Count)];
            // Goes through the five kinds of change in turn. With a change in every fourth frame,
            // frame 0 moves a thing, frame 4 tints one and frame 8 switches one on or off; the
            // frames between give -1, and only the bird moves.
            switch (frame % framesToChange == 0 ? frame / framesToChange % 5 : -1)
            {
                case -1: break;
                case 0: thing.Object.Position = Somewhere(); break;
                case 1: thing.Tint = new(chance.NextSingle(), 0, 0); break;
                case 2: thing.Enabled = !thing.Enabled; break;
                case 3: thing.Object.Position += new Vector3(0.3f, 0.1f, 0); break;
                default: thing.SortingOrder = chance.Next(5); break;
            }
            spots.Painted = 0;
            world.Step(0.01f);
            parts += spots.Painted < spots.Window.Length / 2 ? 1 : 0;
            // Looking at every 7th or 27th frame does not keep step with the cycle of changes, so
            // the comparisons fall after different kinds of them.
            if (frame % framesToLook != 0)
                continue;
            // A copy is needed, as Window is the live array and would otherwise be compared with
            // itself. Nothing moves by itself in this world, so the full repaint after Refresh has
            // to give the same spots.
            string[] shown = [.. spots.Window];
            drawing.Refresh();
            world.Step(0.01f);
            Assert.Equal(spots.Window, shown);
        }
        // Without this a renderer that repaints everything each time would pass as well.
        Assert.InRange(parts, 100, 150);
    }

    /// The desktop keeps nothing of a window that was covered, or has got another size.
    [Fact]
    public void What_the_screen_has_lost_is_there_again_although_something_moves()
    {
        var world = new Stage();
        world.Input.ScreenSize = new(640, 384);
        var spots = new Spots(world.Input.ScreenSize);
        var drawing = new Renderer(world, spots);
        world.Place(new SceneObject("Camera", new Camera { Background = Color.Black }));
        var bird = new SceneObject("Bird", new SpriteRenderer(new Sprite(Texture.FromPixels("bird", 10, 10)) { PixelsPerUnit = 10 }));
        world.Place(new SceneObject("House", new SpriteRenderer(new Sprite(Texture.FromPixels("house", 10, 10)) { PixelsPerUnit = 10 })) { Position = new(5, 3, 0) });
        world.Place(bird);
        for (var frame = 0; frame < 10; frame++)
        {
            bird.Position = new(frame * 0.1f, 0, 0);
            if (frame == 9)
            {
                // Only the window is spoilt, not the picture the renderer keeps. ShowAgain comes
                // before the step, so that the same frame has to bring everything back while the
                // bird moves.
                Array.Fill(spots.Window, "lost");
                drawing.ShowAgain();
            }
            world.Step(0.01f);
        }
        // Less than half was painted anew, so the rest of the window, with the house that never
        // moved, must have come from the kept picture.
        Assert.InRange(drawing.Painted, 0.001f, 0.5f);
        Assert.DoesNotContain("lost", spots.Window);
        Assert.Contains(spots.Window, spot => spot.Contains("house"));
    }

    /// As when the window that covered all of it goes from one frame to the next.
    [Fact]
    public void Nothing_remains_of_what_has_covered_a_world_that_stood_still()
    {
        var world = new Stage();
        world.Input.ScreenSize = new(640, 384);
        var spots = new Spots(world.Input.ScreenSize);
        var drawing = new Renderer(world, spots);
        world.Place(new SceneObject("Camera", new Camera { Background = Color.Black }));
        for (var i = 0; i < 5; i++)
            world.Place(new SceneObject("House", new SpriteRenderer(new Sprite(Texture.FromPixels($"house {i}", 10, 10)) { PixelsPerUnit = 10 })) { Position = new(i * 2 - 4, 0, 0) });
        var bird = new SceneObject("Bird", new Area(40, 40), new Picture { Sprite = new Sprite(Texture.FromPixels("bird", 10, 10)) });
        // Fills the whole canvas with a solid material, so nothing of the houses shows while it is
        // active.
        var cover = new SceneObject("Cover", Area.Fill(), new RawPicture { Texture = Texture.White, Material = new("solid") { IsSolid = true } });
        for (var i = 0; i < 3; i++)
            cover.Add(new SceneObject("Box", Area.At(Anchors.Center, i * 300 - 300, 0, 200, 200), new Picture { Sprite = new Sprite(Texture.FromPixels($"box {i}", 10, 10)) }));
        world.Place(new SceneObject("Over", new Canvas(), cover, bird));
        // The bird is placed after the cover and moves on top of it, so there is something new to
        // paint in each frame while the houses stay hidden.
        for (var frame = 0; frame < 30; frame++)
        {
            Area.Of(bird).Offset = new(frame * 5, 300);
            world.Step(0.01f);
        }
        // The houses have not changed themselves, yet they must appear in this one frame.
        cover.Active = false;
        world.Step(0.01f);
        string[] shown = [.. spots.Window];
        drawing.Refresh();
        world.Step(0.01f);
        Assert.Equal(spots.Window, shown);
    }

    /// As when one level follows another, and its board has less on it.
    [Fact]
    public void A_panel_is_whole_when_the_last_things_of_the_world_below_it_go()
    {
        var world = new Stage();
        world.Input.ScreenSize = new(640, 384);
        var spots = new Spots(world.Input.ScreenSize);
        var drawing = new Renderer(world, spots);
        world.Place(new SceneObject("Camera", new Camera { Background = Color.Black }));
        SceneObject[] houses = [.. Enumerable.Range(0, 5).Select(i => world.Place(
            new SceneObject("House", new SpriteRenderer(new Sprite(Texture.FromPixels($"house {i}", 10, 10)) { PixelsPerUnit = 10 }) { SortingOrder = i }) { Position = new(i * 2 - 4, 0, 0) }))];
        SceneObject Part(string name, float size) => new(name, new Area(size, size), new Picture { Sprite = new Sprite(Texture.FromPixels(name, 10, 10)) });
        var bird = Part("bird", 40);
        world.Place(new SceneObject("Over", new Canvas(), Part("panel", 400), Part("sign", 200), bird));
        // One house below the panel and the bird above it keep moving, so both layers change in
        // each frame before the houses go.
        for (var frame = 0; frame < 30; frame++)
        {
            (houses[3].Position, Area.Of(bird).Offset) = (new(2, frame * 0.01f, 0), new(frame * 5, 0));
            world.Step(0.01f);
        }
        // The upper three of the five houses go, the moving one among them, and in the same frame
        // the bird returns to the middle of the panel.
        foreach (var house in houses[2..])
            house.Active = false;
        Area.Of(bird).Offset = default;
        world.Step(0.01f);
        string[] shown = [.. spots.Window];
        drawing.Refresh();
        world.Step(0.01f);
        Assert.Equal(spots.Window, shown);
    }

    [Fact]
    public void What_moves_where_nobody_sees_it_changes_nothing()
    {
        var world = new Stage();
        world.Input.ScreenSize = new(640, 384);
        var spots = new Spots(world.Input.ScreenSize);
        var drawing = new Renderer(world, spots);
        world.Place(new SceneObject("Camera", new Camera { Background = Color.Black, Size = 6 })); // 32 pixels for a unit
        SpriteRenderer Plain(string name, int order, float width)
        {
            var texture = Texture.FromPixels(name, 10, 10);
            // A coverage of a single cell marked Colour declares the whole texture opaque, which
            // allows the renderer to leave out what lies behind it.
            texture.Coverage = new Coverage(1, 1);
            texture.Coverage.Row(0)[0] = Coverage.Colour;
            // Ten pixels at ten per unit make one unit, so the scale is also the size: the sea is
            // 12 x 8, and the land covers its middle 4 x 8.
            var thing = new SpriteRenderer(new Sprite(texture) { PixelsPerUnit = 10 }) { SortingOrder = order };
            world.Place(new SceneObject(name, thing) { Scale = new(width, 8) });
            return thing;
        }
        var (sea, land) = (Plain("sea", 0, 12), Plain("land", 1, 4));
        float Painted(Action change)
        {
            // Two frames run first, so that earlier changes, such as a new scale set outside, are
            // painted before the count begins.
            world.Step(0.01f);
            world.Step(0.01f);
            spots.Painted = 0;
            change();
            world.Step(0.01f);
            // Each spot stands for 4 x 4 pixels and a unit for 32 x 32, so 4096 painted spots are
            // 64 square units.
            return spots.Painted * Spots.Apart * Spots.Apart / (32f * 32);
        }
        Painted(() => sea.Grey = 1); // from now on the picture is kept
        // In units: the sea on both sides of the land, not what lies below that.
        Assert.Equal((12 - 4) * 8, Painted(() => sea.Tint = Color.Parse("#ff0000")));
        // The sea now lies wholly behind the land, so its new colour must cost nothing, not even a
        // drawn frame.
        sea.Object.Scale = new(4, 4);
        Assert.Equal(0, Painted(() => sea.Tint = Color.Parse("#00ff00")));
        Assert.False(drawing.HasDrawn);
        // Half transparent, the land hides nothing any more. It is repainted in full, and from
        // then on a change of the sea shows over its own 4 x 4.
        Assert.Equal(4 * 8, Painted(() => land.Opacity = 0.5f));
        Assert.Equal(4 * 4, Painted(() => sea.Tint = Color.Parse("#0000ff")));
    }
}
