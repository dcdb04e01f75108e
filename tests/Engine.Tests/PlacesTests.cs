using System.Numerics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Mathematics;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Engine.Tests;

/// Finding one's way in the world: what is touched, who looks, where a line leads.
public class PlacesTests
{
    readonly Stage stage = new();

    [Fact]
    public void Touch_shapes_follow_their_object_and_the_nearest_comes_first()
    {
        TouchShape Put(string name, Outline outline, float z, float turn = 0)
        {
            var shape = new TouchShape(outline);
            stage.Place(new SceneObject(name, shape) { Position = new(10, 0, z), Rotation = turn, Scale = new(2) });
            return shape;
        }
        // Each two high and one wide before it grows; the last one lies on its side.
        Put("box", Outline.Box(Vector2.Zero, new(1, 2)), 3);
        Put("circle", Outline.Circle(Vector2.Zero, 0.5f), 2);
        var capsule = Put("capsule", Outline.Capsule(Vector2.Zero, new(1, 2)), 1, turn: 90);
        var found = new List<TouchShape>();
        string At(float x, float y)
        {
            stage.TouchShapesAt(new(10 + x, y), found);
            return string.Join(" ", found.Select(s => s.Object.Name));
        }
        Assert.Equal("capsule circle box", At(0, 0));
        Assert.Equal("box", At(0.9f, 1.9f));
        Assert.Equal("capsule", At(1.9f, 0));
        Assert.Equal("", At(1.9f, 0.9f));
        Assert.Equal(new Vector2(4, 2), Vector2.Round(capsule.Bounds.Size));
        capsule.Object.Active = false;
        Assert.Equal("circle box", At(0, 0));
    }

    [Fact]
    public void The_main_camera_is_the_first_that_is_on_and_shows_on_the_screen()
    {
        Camera Put(Camera camera)
        {
            stage.Place(new SceneObject("Camera", camera));
            return camera;
        }
        Put(new Camera { Target = new RenderTexture("Snapshot", 10, 10) });
        var over = Put(new Camera { DrawingOrder = 1 });
        var first = Put(new Camera());
        Assert.Same(first, Camera.Main(stage));
        first.Enabled = false;
        Assert.Same(over, Camera.Main(stage));
        over.Object.Destroy();
        stage.Step(0);
        Assert.Null(Camera.Main(stage));
    }

    [Fact]
    public void A_smooth_line_passes_its_points_at_an_even_pace()
    {
        var line = new SmoothLine([new(0, 0), new(4, 0), new(4, 4), new(8, 4)]);
        Assert.Equal(new Vector2(0, 0), line.At(-1));
        Assert.Equal(new Vector2(8, 4), line.At(line.Length + 1));
        Assert.InRange(line.Length, 9, 14);
        var nearest = float.MaxValue;
        for (var distance = 0f; distance + 0.1f <= line.Length; distance += 0.1f)
        {
            nearest = Math.Min(nearest, Vector2.Distance(line.At(distance), new(4, 4)));
            Assert.InRange(Vector2.Distance(line.At(distance), line.At(distance + 0.1f)), 0.09f, 0.1001f);
        }
        Assert.InRange(nearest, 0, 0.06f);
        // One point, or the same one twice, is a line without length.
        Assert.Equal(new Vector2(3, 3), new SmoothLine([new(3, 3)]).At(1));
        Assert.Equal(new Vector2(3, 3), new SmoothLine([new(3, 3), new(3, 3)]).At(1));
    }
}
