/*
 * Checks where areas end up once a canvas has been laid out. Each test builds its own TestCanvas,
 * adds areas to it, changes some of them and reads sizes or bounds straight away, mostly without
 * stepping a frame, so the values read must already reflect the change. Expected numbers are in
 * canvas units with y pointing up and the origin at the lower left, unless ScreenBounds or a
 * camera is involved. Near compares vectors that went through a scale, and Places turns a parent's
 * active children into readable strings.
 */
using System.Numerics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Engine.Tests.Interface;

public class LayoutTests
{
    /// <summary>
    /// The smaller of width / 1920 and height / 1080 sets the scale, so the reference size always
    /// fits and the other direction gets more units. A window of 1000 x 1000 has a scale of 1000 /
    /// 1920, which makes it 1920 units high as well.
    /// </summary>
    [Theory]
    [InlineData(1920, 1080, 1920, 1080)]
    [InlineData(1280, 720, 1920, 1080)]
    [InlineData(1000, 1000, 1920, 1920)]
    [InlineData(2560, 720, 3840, 1080)]
    public void A_canvas_holds_its_reference_size_in_any_window(float width, float height, float unitsWide, float unitsHigh)
    {
        using var canvas = new TestCanvas(width, height);
        var corner = canvas.Add("Corner", Area.At(Anchors.TopRight, -20, -10, 100, 50));

        Assert.Equal(new Vector2(unitsWide, unitsHigh), canvas.Canvas.Area.Size, Near);
        // Window pixels for one canvas unit: 1280 / 1920 gives two thirds, so the corner's 100
        // units become about 67 pixels.
        var unit = width / unitsWide;
        Assert.Equal(new Vector2(width - 20 * unit, height - 10 * unit), corner.ScreenBounds.Max, Near);
        Assert.Equal(new Vector2(100, 50) * unit, corner.ScreenBounds.Size, Near);
    }

    [Fact]
    public void Anchors_stretch_offsets_inset_and_moving_the_object_moves_the_offset()
    {
        using var canvas = new TestCanvas();
        var panel = canvas.Add("Panel", new Area(400, 200));
        var filling = canvas.Add("Filling", Area.Fill(10), panel.Object);
        Assert.Equal(new Vector2(380, 180), filling.Size);

        // Position and Offset describe the same place, so a move of the object must show up in
        // Offset, or the next layout would put the panel back.
        panel.Object.Position += new Vector3(30, 0, 0);
        panel.Size = new(600, 200);
        Assert.Equal(new Vector2(30, 0), panel.Offset);
        Assert.Equal(new Vector2(580, 180), filling.Size);
        // The panel's centre is now at 960 + 30, and the filling reaches half of 580 to its left
        // and half of 180 below it.
        Assert.Equal(new Vector2(960 + 30 - 290, 540 - 90), filling.WorldBounds.Min, Near);

        // Only the left and lower insets change. The right and upper ones stay at 10, which leaves
        // 600 - 0 - 10 by 200 - 50 - 10.
        filling.OffsetMin = new(0, 50);
        Assert.Equal(new Vector2(590, 140), filling.Size);
        Assert.Equal(new Vector2(-10, -10), filling.OffsetMax);
    }

    [Fact]
    public void An_object_taken_to_another_parent_keeps_its_place_when_asked_to()
    {
        using var canvas = new TestCanvas();
        var bar = canvas.Add("Bar", Area.At(Anchors.TopLeft, 0, 0, 300, 100));
        var mark = canvas.Add("Mark", Area.At(Anchors.Right, 0, 0, 20, 20), bar.Object);
        var field = canvas.Add("Field", new Area(800, 600));
        var before = mark.WorldBounds.Centre;

        mark.Object.SetParent(field.Object, keepWorldPlace: true);
        Assert.Equal(before, mark.WorldBounds.Centre, Near);
        // The mark keeps its anchor at the right edge under its new parent. The field grows by 100
        // about its centre, so that edge and the mark move by 50.
        field.Width = 900;
        Assert.Equal(before + new Vector2(50, 0), mark.WorldBounds.Centre, Near);
    }

    [Fact]
    public void A_column_stacks_from_the_top_shares_what_is_left_and_follows_changes()
    {
        using var canvas = new TestCanvas();
        var column = canvas.Add("Column", new Column { Spacing = 10, Padding = 20, Stretch = true }, new Area(300, 500)).Object;
        var title = canvas.Add("Title", new Area(100, 60), column);
        var list = canvas.Add("List", new Area(0, 40) { Grow = 1 }, column);
        var button = canvas.Add("Button", new Area(100, 80), column);

        // Padding leaves 260 x 460. Title, button and two gaps take 60 + 80 + 20, and the list,
        // the only one with Grow, gets the other 300. Places count from below, so the title starts
        // at 500 - 20 - 60 = 420.
        Assert.Equal(["Title 20 420 260 60", "List 20 110 260 300", "Button 20 20 260 80"], Places(column));
        title.Object.Active = false;
        button.Height = 100;
        // An inactive child takes neither room nor a gap: 460 - 100 - 10 leaves 350 for the list.
        Assert.Equal(["List 20 130 260 350", "Button 20 20 260 100"], Places(column));
        list.Object.MoveToLast();
        Assert.Equal(["Button 20 380 260 100", "List 20 20 260 350"], Places(column));
    }

    [Fact]
    public void Areas_fit_what_they_hold_through_several_levels()
    {
        using var canvas = new TestCanvas();
        var panel = canvas.Add("Panel", new Column { Padding = 10, Spacing = 5 }, new Area { Fit = Fit.Both }).Object;
        var row = canvas.Add("Row", new Row { Spacing = 4 }, new Area { Fit = Fit.Both }, panel).Object;
        canvas.Add("A", new Area(30, 20), row);
        var b = canvas.Add("B", new Area(50, 40), row);
        canvas.Add("Below", new Area(60, 10), panel);

        // The row is 30 + 4 + 50 wide and 40 high. The panel takes its widest child and adds the
        // padding, 84 + 20, and in height 40 + 5 + 10 + 20. A change to B has to travel up through
        // both levels.
        Assert.Equal(new Vector2(104, 75), panel.Get<Area>()!.Size);
        b.Size = new(100, 80);
        Assert.Equal(new Vector2(154, 115), panel.Get<Area>()!.Size);
        Assert.Equal(["A 0 30 30 20", "B 34 0 100 80"], Places(row));
    }

    [Fact]
    public void A_grid_breaks_into_rows_and_centres_the_last_one()
    {
        using var canvas = new TestCanvas();
        var grid = canvas.Add("Grid", new Grid(100, 50) { Spacing = 10 }, new Area(330, 200)).Object;
        for (var i = 0; i < 4; i++)
            canvas.Add($"{i}", new Area(), grid);
        // Three cells and two gaps need 320 of 330, a fourth would need 430. The 10 left over are
        // split into 5 on each side, the lone last cell starts at (330 - 100) / 2 = 115, and both
        // rows together stand centred in the height.
        Assert.Equal(["0 5 105 100 50", "1 115 105 100 50", "2 225 105 100 50", "3 115 45 100 50"], Places(grid));
    }

    /// <summary>
    /// Angles run anticlockwise from the right. A full circle is divided by the number of children,
    /// as its end falls on its start, while an open arc has a child on both ends: three over 90
    /// degrees stand at 0, 45 and 90.
    /// </summary>
    [Theory]
    [InlineData(0, 360, 90, 4, "0 100 | -100 0 | 0 -100 | 100 0")]
    [InlineData(0, 90, 0, 3, "100 0 | 71 71 | 0 100")]
    [InlineData(0, 90, 180, 1, "-100 0")]
    public void A_ring_spreads_its_children_over_an_arc(float min, float max, float start, int count, string places)
    {
        using var canvas = new TestCanvas();
        var ring = canvas.Add("Ring", new Radial { Distance = 100, MinAngle = min, MaxAngle = max, StartAngle = start }, new Area(10, 10)).Object;
        for (var i = 0; i < count; i++)
            canvas.Add($"{i}", new Area(20, 20), ring);
        // Positions are read from the objects here and not through their areas, so the layout is
        // settled first.
        canvas.Canvas.Settle();
        // Adding 0 turns a negative zero into a plain one, which would otherwise be printed as
        // "-0".
        Assert.Equal(places, string.Join(" | ", ring.Children.Select(c => $"{Math.Round(c.Position.X) + 0} {Math.Round(c.Position.Y) + 0}")));
    }

    [Fact]
    public void A_canvas_in_a_cameras_view_has_places_in_the_world()
    {
        using var canvas = new TestCanvas(1280, 720);
        var camera = new Camera { Size = 4 };
        canvas.Stage.Place(new SceneObject("Camera", camera) { Position = new(100, 50, 0) });
        canvas.Canvas.Space = CanvasSpace.Camera;
        var corner = canvas.Add("Corner", Area.At(Anchors.TopRight, 0, 0, 108, 108));

        // Size is half the height of the view, so the view reaches 4 up and 4 * 16 / 9 to the
        // right of the camera. Its 8 world units hold 1080 canvas units, which makes 108 of them
        // 0.8.
        Assert.Equal(new Vector2(100 + 4 * 16 / 9f, 54), corner.WorldBounds.Max, Near);
        Assert.Equal(new Vector2(0.8f), corner.WorldBounds.Size, Near);
        Assert.Equal(new Vector2(1280, 720), corner.ScreenBounds.Max, Near);
        // The corner covers 72 pixels of the window, from x = 1208 and y = 648 on, so 1270 is
        // inside and 1200 is not.
        Assert.True(corner.ContainsScreen(new(1270, 710)));
        Assert.False(corner.ContainsScreen(new(1200, 710)));
    }

    [Fact]
    public void A_resting_canvas_is_laid_out_once_and_costs_no_memory()
    {
        using var canvas = new TestCanvas();
        var column = canvas.Add("Column", new Column(), new Area(300, 500)).Object;
        for (var i = 0; i < 50; i++)
            canvas.Add($"{i}", new Area(10, 10), column);
        // These frames come before the measurement, so that what the first layout allocates is not
        // counted.
        canvas.Step(5);
        Assert.Equal(0, Garbage.Of(() =>
        {
            for (var i = 0; i < 100; i++)
            {
                canvas.Stage.Step(1 / 60f);
                canvas.Canvas.Settle();
            }
        }));
    }

    /// <summary>
    /// Only for comparing two values: nearness within 0.01 is not transitive, and the constant hash
    /// keeps two near vectors from differing by hash.
    /// </summary>
    static readonly IEqualityComparer<Vector2> Near =
        EqualityComparer<Vector2>.Create((a, b) => Vector2.Distance(a, b) < 0.01f, _ => 0);

    /// Each child's name, lower left corner (counted from the parent's) and size.
    static IEnumerable<string> Places(SceneObject parent)
    {
        var from = parent.Get<Area>()!.Rect.Min;
        return parent.Children.Where(c => c.Active).Select(c =>
        {
            // A child's position plus its own lower left corner is counted from the parent's
            // origin; taking away the parent's corner makes it count from there instead.
            var rect = c.Get<Area>()!.Rect;
            var corner = new Vector2(c.Position.X, c.Position.Y) + rect.Min - from;
            return $"{c.Name} {corner.X:0} {corner.Y:0} {rect.Width:0} {rect.Height:0}";
        });
    }
}
