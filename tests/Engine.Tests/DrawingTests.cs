using System.Numerics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Drawing.Particles;
using Cloudlift.Engine.Hosting;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Mathematics;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Engine.Tests;

public class DrawingTests
{
    /// Remembers what would have gone to the screen.
    sealed class Paper : IDrawDevice
    {
        public readonly List<(string Target, string[] Textures, Vector2[] Corners)> Pictures = [];
        public readonly List<(string Texture, Rect? Clip, Look Look)> Last = [];

        /// In the order in which they come to lie on each other.
        public readonly List<(string Texture, Rect Place, Look Look)> Quads = [];

        public void Draw(DrawList list, RenderTexture? target, Color? clear)
        {
            var textures = new List<string>();
            Last.Clear();
            Quads.Clear();
            foreach (var command in list.Commands)
            {
                foreach (var quad in list.Indices.Slice(command.FirstIndex, command.IndexCount).ToArray().Chunk(6))
                {
                    var (low, high) = (list.Vertices[command.FirstVertex + quad[0]], list.Vertices[command.FirstVertex + quad[2]]);
                    Quads.Add((command.Texture.Name, Rect.Between(low.Place, high.Place), low.Look));
                }
                textures.Add(command.Texture.Name);
                Last.Add((command.Texture.Name, command.Clip, list.Vertices[command.FirstVertex + list.Indices[command.FirstIndex]].Look));
            }
            Pictures.Add((target?.Name ?? "window", [.. textures], [.. list.Vertices.ToArray().Select(v => v.Place)]));
        }

        public void Show(RenderTexture picture) { }
        public Task Prepare(Texture texture) => Task.CompletedTask;
        public void Release(Texture texture) { }
        public void GiveBack(long unseenSince) => UnseenSince = unseenSince;
        public long UnseenSince { get; private set; }
        public byte[] Read(RenderTexture? source, out int width, out int height) => throw new NotSupportedException();
    }

    readonly Stage stage = new();
    readonly Paper paper = new();
    readonly Dictionary<string, Sprite> sprites = [];

    readonly Renderer renderer;

    public DrawingTests() => renderer = new(stage, paper);

    SpriteRenderer Show(string texture, float z = 0, int order = 0, SortingLayer? layer = null, Vector2 at = default)
    {
        if (!sprites.TryGetValue(texture, out var sprite))
            sprites[texture] = sprite = new Sprite(Texture.FromPixels(texture, 10, 10)) { PixelsPerUnit = 10 };
        var renderer = new SpriteRenderer(sprite) { SortingOrder = order, SortingLayer = layer ?? SortingLayer.Default };
        stage.Place(new SceneObject(texture, renderer) { Position = new(at, z) });
        return renderer;
    }

    Camera Look(float size = 5)
    {
        var camera = new Camera { Size = size };
        stage.Place(new SceneObject("Camera", camera));
        return camera;
    }

    string Drawn()
    {
        paper.Pictures.Clear();
        renderer.Refresh();
        stage.Step(0.01f);
        return string.Join(" ", paper.Pictures[0].Textures);
    }

    [Fact]
    public void Layer_then_order_then_depth_decide_and_equal_ones_are_grouped_by_texture()
    {
        Look();
        Show("near", z: -1);
        Show("a");
        Show("b");
        Show("a").Grey = 1;
        Show("b").Opacity = 0.5f;
        Show("far", z: 3);
        Show("above", z: 50, order: 1);
        Show("clouds", order: -5, layer: new SortingLayer(2, "Clouds"));
        var ground = Show("ground", order: 9, layer: new SortingLayer(-1, "Ground"));
        Assert.Equal("ground far a b near above clouds", Drawn());

        ground.SortingLayer = new SortingLayer(3, "Top");
        Assert.Equal("far a b near above clouds ground", Drawn());

        ground.Enabled = false;
        Assert.Equal("far a b near above clouds", Drawn());
    }

    [Fact]
    public void Things_at_all_depths_share_few_commands_and_lie_on_each_other_as_before()
    {
        Look();
        var (chance, shadow) = (new Random(5), Color.Parse("#1f3f66"));
        Vector2 Somewhere() => new(chance.NextSingle() * 16 - 8, chance.NextSingle() * 9 - 4.5f);
        List<SpriteRenderer> things = [.. Enumerable.Range(0, 120).Select(i => Show("abcd"[i % 4].ToString(), z: -i, at: Somewhere()))];
        foreach (var thing in things)
            thing.Tint = new Color(thing.Object.Position.Z / -255f, 0, 0);
        for (var i = 0; i < 40; i++)
            Show("abcd"[i % 4].ToString(), z: i, order: -1, at: Somewhere()).Fill = shadow;

        Assert.InRange(Drawn().Split(' ').Length, 5, 40);
        Assert.Equal(160, paper.Quads.Count);
        Assert.Equal(["a", "b", "c", "d"], paper.Last.Take(4).Select(command => command.Texture).Order()); // shadows look alike in any order
        var drawn = paper.Quads.Skip(40).Select(quad => (quad.Place, Depth: quad.Look.Tint & 255)).ToArray();
        for (var i = 0; i < drawn.Length; i++)
            for (var j = i + 1; j < drawn.Length; j++)
                Assert.False(drawn[i].Place.Overlaps(drawn[j].Place) && drawn[i].Depth > drawn[j].Depth, $"{drawn[i]} lies below {drawn[j]}");
    }

    [Fact]
    public void A_group_is_drawn_in_one_go()
    {
        Look();
        Show("behind", z: 2);
        Show("between", order: 1);
        Show("before", order: 7);
        var person = new SceneObject("Person", new SortingGroup { SortingOrder = 2 });
        stage.Place(person);
        var (hat, shoes) = (Show("hat", order: 9), Show("shoes", order: -9));
        Assert.Equal("shoes behind between before hat", Drawn());
        hat.Object.SetParent(person, keepWorldPlace: true);
        shoes.Object.SetParent(person, keepWorldPlace: true);
        Assert.Equal("behind between shoes hat before", Drawn());
        person.Get<SortingGroup>()!.SortingOrder = 0;
        Assert.Equal("behind shoes hat between before", Drawn());
    }

    [Fact]
    public void Particles_and_sprites_in_a_canvas_share_its_order_its_edges_and_its_fading()
    {
        var spark = new ParticleSystem(Show("spark").Sprite) { Bursts = [(0, 1)], Speed = 0, Size = 1, Lifetime = 9, MovesParticles = true, SortingOrder = 99 };
        var inner = new SceneObject("List", new Area(100, 100), new Mask(), new SceneObject("Sparks", spark));
        var menu = new SceneObject("Menu", new Canvas { SortingOrder = 1 }, new Picture { Sprite = Show("menu").Sprite });
        var front = new Picture { Sprite = Show("front").Sprite };
        stage.Place(new SceneObject("Window", new Canvas { SortingOrder = 10 }, menu, new SceneObject("Half", Area.Fill(), new Group { Opacity = 0.5f }, inner), new SceneObject("Front", front)));
        stage.Place(new SceneObject("Behind", new Canvas { SortingOrder = 5 }, new Picture { Sprite = Show("behind").Sprite }));
        Drawn();
        Assert.Equal(["behind", "spark", "front", "menu"], paper.Last.Select(l => l.Texture));
        Assert.Equal(0.5f, Color.FromPacked(paper.Last[1].Look.Tint).A, 0.01f);
        Assert.Equal(100 * Canvas.ScaleFor(stage.Input.ScreenSize), paper.Last[1].Clip!.Value.Width, 0.1f);

        // What a control does with its own colours leaves those taken from above alone.
        front.Object.Add<GrayScale>().GrayScaleRecursive(1);
        front.Grey = 0;
        Drawn();
        Assert.Equal(1, paper.Last[2].Look.Grey);
    }

    sealed class Meddler(Action meddle) : Visual
    {
        protected override void Draw(DrawList list, float opacity) => meddle();
    }

    [Fact]
    public void A_part_that_changes_its_canvas_or_fails_while_it_is_drawn_spoils_nothing()
    {
        var canvas = stage.Place(new SceneObject("Canvas", new Canvas()));
        var meddler = new Meddler(() =>
        {
            canvas.Add(new SceneObject("New", new Area(10, 10), new Patch()));
            Assert.True(Area.Of(canvas).Size.X > 0);
            throw new InvalidOperationException("oops");
        });
        canvas.Add(new SceneObject("Meddler", meddler, new Patch()));
        canvas.Add(new SceneObject("Last", new Picture { Sprite = Show("last").Sprite }));
        using var log = Diagnostics.Log.Capture();
        Drawn();
        Assert.Equal(["White", "last"], paper.Last.Select(l => l.Texture));
        Assert.Contains("oops", Assert.Single(log.Errors));
        Drawn();
        Assert.Equal(["White", "last", "White"], paper.Last.Select(l => l.Texture));
    }

    [Fact]
    public void What_looks_like_before_is_not_drawn_again_and_every_change_is()
    {
        Look();
        var material = new Material("glow");
        var sprite = Show("still");
        sprite.Material = material;
        Drawn();
        bool Draws(Action? change = null)
        {
            change?.Invoke();
            stage.Step(0.01f);
            return renderer.HasDrawn;
        }
        Assert.False(Draws());
        Assert.True(Draws(() => sprite.Object.Position = new(0.1f, 0, 0)));
        Assert.True(Draws(() => sprite.Tint = Color.Black));
        Assert.True(Draws(() => material.Set("_GlowWidth", 4)));
        Assert.True(Draws(() => sprite.Sprite!.Texture.Changed()));
        Assert.True(Draws(() => stage.Input.ScreenSize = new(800, 600)));
        Assert.True(Draws(renderer.Refresh));
        Assert.False(Draws());

        // A texture that a camera fills is drawn anew for its own changes, and so is whatever shows it.
        var mirror = new RenderTexture("mirror", 10, 10);
        stage.Place(new SceneObject("Mirror", new SpriteRenderer(new Sprite(mirror)) { SeenBy = new(2) }));
        stage.Place(new SceneObject("Back", new Camera { Target = mirror, Sees = LayerMask.Default, DrawingOrder = 1 }));
        stage.Step(0.01f);
        Assert.False(Draws());
        paper.Pictures.Clear();
        Assert.True(Draws(() => sprite.Opacity = 0.5f));
        Assert.Equal(["mirror", "Window"], paper.Pictures.Select(p => p.Target));
    }

    [Fact]
    public void What_lies_below_moving_things_becomes_one_picture_and_changes_with_it()
    {
        Look().Background = Color.White;
        var ground = Show("ground", order: 0);
        Show("tree", order: 1);
        var bird = Show("bird", order: 2);
        bird.Object.Scale = new(20); // the whole window is new in each frame
        string Frame(Action? change = null)
        {
            bird.Object.Position += new System.Numerics.Vector3(0.01f, 0, 0);
            change?.Invoke();
            paper.Pictures.Clear();
            stage.Step(0.01f);
            return string.Join(" | ", paper.Pictures.Select(p => $"{p.Target}: {string.Join(" ", p.Textures)}"));
        }
        const string Kept = "window: Still ground | window: bird", New = $"Still ground: ground tree | {Kept}", Whole = "window: ground tree bird";
        for (var i = 1; i < 20; i++)
            Assert.Equal(Whole, Frame(() => ground.Grey = i / 20f));
        var frames = Enumerable.Range(0, 9).Select(_ => Frame()).ToList();
        Assert.Contains(New, frames);
        Assert.Equal(Kept, frames[^1]);
        foreach (var change in new Action[] { () => ground.Tint = Color.Black, () => stage.Input.ScreenSize = new(800, 600) })
            Assert.Equal([New, Kept, Kept], [Frame(change), Frame(), Frame()]);
        Assert.Equal([Whole, New, Kept], [Frame(renderer.Refresh), Frame(), Frame()]);
        // What changes twice in a row is in motion.
        Assert.Equal([New, Whole, Whole], [Frame(() => ground.Grey = 0.1f), Frame(() => ground.Grey = 0.2f), Frame(() => ground.Grey = 0.3f)]);
    }

    [Fact]
    public void What_lies_under_something_solid_is_not_painted()
    {
        stage.Input.ScreenSize = new(400, 400);
        Look(size: 2); // 100 pixels for a unit
        SpriteRenderer Cloud(string name, int order, Vector2 at, float size)
        {
            // Solid but for its left and right quarters, which are empty.
            var texture = Texture.FromPixels(name, 100, 100);
            texture.Coverage = new Coverage(100, 100);
            for (var y = 0; y < 100; y++)
            {
                texture.Coverage.Row(y).Fill(Coverage.Colour);
                texture.Coverage.Row(y)[..25].Fill(Coverage.Gaps);
                texture.Coverage.Row(y)[75..].Fill(Coverage.Gaps);
            }
            var cloud = new SpriteRenderer(new Sprite(texture)) { SortingOrder = order };
            stage.Place(new SceneObject(name, cloud) { Position = new(at, 0), Scale = new(size) });
            return cloud;
        }
        // In squares of 8 pixels: how often each is painted.
        Dictionary<(int, int), int> Painted()
        {
            Drawn();
            var painted = new Dictionary<(int, int), int>();
            foreach (var quad in paper.Pictures[0].Corners.Chunk(4))
                for (var y = 4; y < 400; y += 8)
                    for (var x = 4; x < 400; x += 8)
                        if (x > quad.Min(c => c.X) && x < quad.Max(c => c.X) && y > quad.Min(c => c.Y) && y < quad.Max(c => c.Y))
                            painted[(x, y)] = painted.GetValueOrDefault((x, y)) + 1;
            return painted;
        }
        var far = Cloud("far", 0, default, 4);
        Cloud("hidden", 1, new(0.2f, 0.1f), 0.5f);
        var near = Cloud("near", 2, default, 3.2f);
        // The near one shows 160 pixels in the middle, 320 high; of the far one a frame of 200 x 400 is left.
        Assert.Equal("far near", Drawn());
        var painted = Painted();
        Assert.Equal(1, painted[(204, 204)]);
        Assert.Equal(1, painted[(108, 204)]);
        Assert.Equal(1, painted[(204, 12)]);
        Assert.DoesNotContain((44, 204), painted.Keys);
        Assert.InRange(painted.Values.Sum(), 200 * 400 / 64, 200 * 400 / 64 * 1.25);

        // Nothing that shines through hides anything, nor does what is turned or has edges of its own.
        foreach (var change in new Action[] { () => near.Opacity = 0.9f, () => (near.Opacity, near.Object.Rotation) = (1, 10), () => (near.Object.Rotation, near.Within) = (0, new(-1, -1, 2, 2)), () => (near.Within, near.Material) = (null, new Material("glow")) })
        {
            change();
            Assert.Equal("far hidden near", Drawn());
        }
        far.Object.Destroy();
    }

    [Fact]
    public void Things_that_move_over_others_leave_no_garbage()
    {
        var crowd = new Stage();
        _ = new Renderer(crowd, new Nowhere());
        crowd.Place(new SceneObject("Camera", new Camera()));
        var sprite = Show("leaf").Sprite!;
        SceneObject[] things = [.. Enumerable.Range(0, 60).Select(i => crowd.Place(new SceneObject("Leaf", new SpriteRenderer(sprite)) { Position = new(i % 9 - 4, i % 7 - 3, i) }))];
        for (var frame = 0; frame < 30; frame++)
            Step();
        Assert.Equal(0, Garbage.Of(() =>
        {
            for (var frame = 0; frame < 30; frame++)
                Step();
        }));

        void Step()
        {
            foreach (var thing in things)
                thing.Position += new System.Numerics.Vector3(0.01f, 0, 0);
            crowd.Step(0.01f);
        }
    }

    sealed class Frame(Action does) : Component, ILateUpdated
    {
        public void LateUpdate() => does();
    }

    /// Behind a curtain, say: the new scene may just have begun to draw into textures of its own.
    [Fact]
    public void Whatever_the_last_frame_drew_with_is_kept_when_images_are_given_back()
    {
        stage.Step(0.01f);
        var (lastScene, used) = (Environment.TickCount64, 0L);
        Thread.Sleep(30);
        stage.Place(new SceneObject("Painter", new Frame(() =>
        {
            if (used > 0)
                renderer.GiveBack();
            else
                used = Environment.TickCount64;
            Thread.Sleep(30);
        })));
        stage.Step(0.01f);
        stage.Step(0.01f);
        Assert.InRange(paper.UnseenSince, lastScene + 1, used);
    }

    [Fact]
    public void Nothing_is_drawn_behind_a_solid_picture_that_fills_the_window()
    {
        Look();
        Show("world");
        var backdrop = new Picture { Sprite = Show("backdrop").Sprite, Material = new Material("frost") { IsSolid = true } };
        stage.Place(new SceneObject("Canvas", new Canvas(), new SceneObject("Behind", Area.Fill(), new Picture { Sprite = Show("behind").Sprite }),
            new SceneObject("Backdrop", Area.Fill(), backdrop), new SceneObject("Window", new Picture { Sprite = Show("panel").Sprite })));
        Drawn();
        Assert.Equal([["backdrop", "panel"]], paper.Pictures.Select(p => p.Textures));
        backdrop.Color = Color.White.WithAlpha(0.9f);
        Drawn();
        Assert.Equal(["behind", "backdrop", "panel"], paper.Pictures[^1].Textures);
        Assert.Contains("world", paper.Pictures[0].Textures);
    }

    [Fact]
    public void Order_holds_however_things_move()
    {
        Look();
        var random = new Random(3);
        var all = Enumerable.Range(0, 300).Select(i => Show($"{i}")).ToArray();
        for (var round = 0; round < 5; round++)
        {
            foreach (var one in all)
                one.Object.Position = new(0, 0, random.Next(1000) + random.NextSingle());
            Assert.Equal(string.Join(" ", all.OrderByDescending(o => o.Object.Position.Z).Select(o => o.Object.Name)), Drawn());
        }
    }

    [Fact]
    public void A_camera_turns_places_into_pixels_and_back_and_sees_only_its_layers()
    {
        stage.Input.ScreenSize = new(1000, 500);
        var camera = Look(size: 5);
        camera.Object.Position = new(2, 1, -10);
        Assert.Equal(new Vector2(500, 250), camera.WorldToScreen(new Vector2(2, 1)));
        Assert.Equal(new Vector2(12, 6), camera.ScreenToWorld(new(1000, 500)));
        Assert.Equal(new Rect(-8, -4, 20, 10), camera.WorldRect);

        camera.Viewport = new(0.5f, 0, 0.5f, 1);
        Assert.Equal(new Vector2(750, 250), camera.WorldToScreen(new Vector2(2, 1)));
        camera.Viewport = new(0, 0, 1, 1);

        Show("sprite", at: new(2, 1));
        Show("hidden").SeenBy = new(2);
        camera.Sees = LayerMask.Default;
        Assert.Equal("sprite", Drawn());
        Assert.Equal([new(475, 225), new(525, 225), new(525, 275), new(475, 275)], paper.Pictures[0].Corners);

        var texture = new RenderTexture("Texture", 100, 100);
        paper.Pictures.Clear();
        camera.Render(texture, sees: new(2));
        Assert.Equal(("Texture", "hidden"), (paper.Pictures[0].Target, paper.Pictures[0].Textures[0]));
    }

    [Fact]
    public void Long_lists_are_split_where_indices_end_and_clips_nest()
    {
        var list = new DrawList();
        list.Begin(new(100, 100));
        list.Use(Texture.White);
        for (var i = 0; i < 20_000; i++)
            list.Quad(Matrix3x2.Identity, new(0, 0, 10, 10), default, Look_);
        Assert.Equal([0, 65536], list.Commands.ToArray().Select(c => c.FirstVertex));
        Assert.Equal(120_000, list.Commands.ToArray().Sum(c => c.IndexCount));
        foreach (var command in list.Commands)
            foreach (var index in list.Indices.Slice(command.FirstIndex, command.IndexCount))
                Assert.InRange(command.FirstVertex + index, command.FirstVertex, list.Vertices.Length - 1);

        list.Begin(new(100, 100));
        list.Space = Matrix3x2.CreateScale(2);
        var none = list.ClipTo(new(5, 5, 20, 20));
        var outer = list.ClipTo(new(0, 0, 10, 10));
        Assert.Equal(new Rect(10, 10, 10, 10), list.Clip);
        list.Unclip(outer);
        Assert.Equal(new Rect(10, 10, 40, 40), list.Clip);
        list.Unclip(none);
        Assert.Null(list.Clip);
    }

    static readonly Look Look_ = Drawing.Look.Plain;

    [Fact]
    public void Particles_come_at_their_rate_can_be_steered_and_end()
    {
        var system = new ParticleSystem(new Sprite(Texture.White))
        {
            Duration = 1, Rate = 20, Bursts = [(0.5f, 5)], Lifetime = 2, Speed = 0, MaxParticles = 22,
        };
        stage.Place(new SceneObject("Particles", system));
        void Run(float seconds) { for (var i = 0; i < seconds * 50; i++) stage.Step(0.02f); }

        Run(0.4f);
        Assert.InRange(system.ParticleCount, 7, 8);
        Run(0.2f);
        Assert.InRange(system.ParticleCount, 16, 17);
        Run(1);
        Assert.Equal(22, system.ParticleCount);
        Assert.False(system.IsEmitting);

        foreach (ref var particle in system.Live)
            particle.Position = new(particle.Age, 0, 0);
        system.Live[0].RemainingLifetime = 0;
        Run(0.02f);
        Assert.Equal(21, system.ParticleCount);
        Assert.True(system.Live[0].Position.X > system.Live[^1].Position.X, "the oldest comes first");

        Run(2);
        Assert.False(system.HasLife);
    }

    sealed class Blast(ParticleSystem sparks) : Component, IUpdated
    {
        protected override int Order => -1;
        public void Update() => sparks.Emit(1);
    }

    [Fact]
    public void Particles_are_seen_where_they_begin_however_late_the_frame_is()
    {
        var sparks = new ParticleSystem(new Sprite(Texture.White)) { PlaysWhenTurnedOn = false, Lifetime = 0.15f };
        stage.Place(new SceneObject("Sparks", sparks));
        stage.Place(new SceneObject("Blast", new Blast(sparks)));
        foreach (var ages in new float[][] { [0], [0.1f, 0], [0.1f, 0] })
        {
            stage.Step(0.1f);
            Assert.Equal(ages, sparks.Live.ToArray().Select(spark => spark.Age));
        }
    }

    [Fact]
    public void Particles_that_go_by_steps_let_the_picture_rest_in_between()
    {
        Look();
        var smoke = new ParticleSystem(Show("puff").Sprite) { Rate = 20, Loops = true, Clock = time => (int)(time.Now * 10) / 10f };
        stage.Place(new SceneObject("Smoke", smoke));
        var drawn = 0;
        for (var i = 0; i < 100; i++)
        {
            stage.Step(0.02f);
            drawn += renderer.HasDrawn ? 1 : 0;
        }
        Assert.InRange(drawn, 15, 24);
        Assert.InRange(smoke.ParticleCount, 15, 22);
    }

    [Fact]
    public void A_missing_picture_is_named_in_the_log_and_shown_as_its_name()
    {
        using var log = Diagnostics.Log.Capture();
        var texture = Texture.FromFile("/nowhere/lamp.png");
        Assert.Equal("lamp", texture.Name);
        Assert.Contains("/nowhere/lamp.png", Assert.Single(log.Errors));
        Assert.NotNull(texture.Pixels);
    }
}
