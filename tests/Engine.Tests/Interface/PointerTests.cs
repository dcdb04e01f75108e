/*
 * Checks which object hears the pointer and in what order. Small listening components write what
 * they are told into the list heard, and each test presses, moves or clicks through TestCanvas and
 * compares that list. The helpers of TestCanvas step a frame after each input, while tests that
 * need several inputs within one frame talk to Stage.Input directly. Default canvases are 1920 x
 * 1080 in a window of the same size, so their units are pixels and 960, 540 is the middle.
 */
using System.Numerics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Engine.Tests.Interface;

public class PointerTests
{
    /// <summary>
    /// Shared by the listeners of one test. xUnit makes a new instance of the class for each test
    /// case, so it starts empty.
    /// </summary>
    readonly List<string> heard = [];

    sealed class Ear(List<string> heard) : Component, IPressTarget, IClickTarget, IHoverTarget
    {
        void Note(string what) => heard.Add($"{Object.Name} {what}");
        public void Pressed(Pointer pointer) => Note("pressed");
        public void Released(Pointer pointer) => Note("released");
        public void Clicked(Pointer pointer) => Note("clicked");
        public void Entered(Pointer pointer) => Note("entered");
        public void Left(Pointer pointer) => Note("left");
    }

    /// <summary>
    /// Takes drags and the wheel but no presses or clicks, so a button inside it still hears those
    /// itself.
    /// </summary>
    sealed class Sledge(List<string> heard) : Component, IDragTarget, IWheelTarget
    {
        public void Dragged(Pointer pointer) => heard.Add($"{Object.Name} dragged {pointer.Delta.X:0}");
        public void DragEnded(Pointer pointer) => heard.Add($"{Object.Name} let go");
        public void Turned(float steps) => heard.Add($"{Object.Name} turned {steps}");
    }

    SceneObject Button(TestCanvas canvas, string name, Area area, SceneObject? parent = null)
    {
        var button = canvas.Add(name, area, parent).Object;
        button.Add(new Ear(heard));
        return button;
    }

    [Fact]
    public void Of_overlapping_things_the_topmost_gets_the_click()
    {
        using var canvas = new TestCanvas();
        var below = Button(canvas, "Below", new Area(200, 200));
        var above = Button(canvas, "Above", new Area(200, 200) { Offset = new(100, 0) });
        // A part without ears lets its parent hear.
        canvas.Add("Icon", new Area(50, 50), above);

        // Above reaches from 960 to 1160, and the icon in its middle covers this point.
        canvas.Click(1060, 540);
        Assert.Equal(["Above entered", "Above pressed", "Above released", "Above clicked"], heard);

        heard.Clear();
        below.MoveToLast();
        // Here both overlap, as Below ends at 1060, and the icon is out of the way, so only the
        // order of the siblings decides.
        canvas.Click(1000, 540);
        Assert.Equal("Below clicked", heard[^1]);

        heard.Clear();
        // A canvas of its own with a higher order lifts Above over its siblings, although Below
        // still comes later among them.
        above.Add(new Canvas { SortingOrder = 1 });
        canvas.Click(1000, 540);
        Assert.Equal("Above clicked", heard[^1]);
    }

    [Theory]
    [InlineData("nothing", "Front clicked")]
    [InlineData("group off", "")]
    [InlineData("group lets through", "Back clicked")]
    [InlineData("canvas lets through", "Back clicked")]
    [InlineData("object off", "Back clicked")]
    [InlineData("masked away", "Back clicked")]
    [InlineData("group off but ignored", "Front clicked")]
    public void Groups_canvases_and_masks_decide_who_hears(string change, string expected)
    {
        // Back covers 760 to 1160, Front 810 to 1110 and the holder only 910 to 1010. The click at
        // 1080 therefore hits Front and Back but lies outside the holder, which is what lets a
        // mask on the holder cut Front off there.
        using var canvas = new TestCanvas();
        Button(canvas, "Back", new Area(400, 400));
        var second = canvas.Stage.Place(new SceneObject("Second", new Canvas { SortingOrder = 5 }));
        var holder = canvas.Stage.Place(new SceneObject("Holder", new Area(100, 100)), second);
        var front = Button(canvas, "Front", new Area(300, 300), holder);
        // One frame runs before the change, so each case alters a scene that is already at work.
        canvas.Step();
        switch (change)
        {
            // Not interactable still takes the pointer, so the click ends here and Back does not
            // hear it either. With TakesPointer off it falls through to Back.
            case "group off": holder.Add(new Group { Interactable = false }); break;
            case "group lets through": holder.Add(new Group { TakesPointer = false }); break;
            case "canvas lets through": second.Get<Canvas>()!.TakesPointer = false; break;
            case "object off": holder.Active = false; break;
            case "masked away": holder.Add(new Mask()); break;
            case "group off but ignored":
                holder.Add(new Group { Interactable = false, TakesPointer = false });
                // IgnoresParents frees Front from both settings of the holder's group.
                front.Add(new Group { IgnoresParents = true });
                break;
        }
        canvas.Click(960 + 120, 540);
        // Front may hear other things without being clicked, so only clicks are looked at, and
        // none at all counts as "".
        Assert.Equal(expected, heard.LastOrDefault(h => h.EndsWith("clicked")) ?? "");
    }

    [Fact]
    public void A_drag_goes_to_the_list_around_a_button_and_is_no_click()
    {
        using var canvas = new TestCanvas();
        var list = canvas.Add("List", new Area(500, 500)).Object;
        list.Add(new Sledge(heard));
        Button(canvas, "Button", new Area(200, 200), list);

        canvas.Press(960, 540);
        // Five pixels are not yet a drag. The next move makes it one, and its Delta is counted
        // from the last frame, 990 - 965 = 25, not from where the press began.
        canvas.Move(965, 540);
        canvas.Move(990, 540);
        canvas.Move(1000, 540);
        canvas.Release();
        // The button still hears its release, before the list learns that the drag is over, but no
        // click follows.
        Assert.Equal(["Button entered", "Button pressed", "List dragged 25", "List dragged 10", "Button released", "List let go"], heard);
    }

    /// <summary>
    /// Nobody here takes drags, so a way of 30 still counts as a tap, whereas inside a list the
    /// same way has already become a drag.
    /// </summary>
    [Theory]
    [InlineData(30, true)] // an unsteady finger
    [InlineData(150, false)]
    public void Where_a_tap_anywhere_will_do_whoever_pushes_what_lies_below_has_not_tapped(float way, bool isTap)
    {
        using var canvas = new TestCanvas();
        Button(canvas, "Anywhere", Area.Fill());
        canvas.Press(900, 540);
        canvas.Move(900 + way, 540);
        canvas.Release();
        Assert.Equal(isTap, heard.Contains("Anywhere clicked"));
    }

    [Fact]
    public void The_world_learns_whether_the_pointer_is_busy_and_gets_the_wheel_that_nobody_took()
    {
        using var canvas = new TestCanvas();
        canvas.Add("Panel", new Area(100, 100));
        var list = canvas.Add("List", new Area(100, 100) { Offset = new(300, 0) }).Object;
        list.Add(new Sledge(heard));
        float left = 0;
        // Reads the wheel during the world's update, and so sees what the interface has left of it
        // in that frame.
        canvas.Stage.Place(new SceneObject("World", new Watcher(() => left = canvas.Stage.Input.Wheel)));
        canvas.Step();

        canvas.Move(960, 540);
        Assert.True(canvas.All.IsPointerOver);
        // A press that starts on empty ground belongs to the world until it is released, even
        // while the pointer passes over the panel.
        canvas.Press(100, 100);
        canvas.Move(960, 540);
        Assert.False(canvas.All.IsPointerOver);
        canvas.Release();

        // The pointer rests on the panel, which covers the world but has no use for the wheel, so
        // the turn reaches the watcher.
        canvas.Stage.Input.Wheel = 1;
        canvas.Step();
        Assert.Equal(1, left);
        canvas.Stage.Input.Wheel = 1;
        // Over the list the wheel is used up before the watcher looks, in the same frame.
        canvas.Move(1260, 540);
        Assert.Equal(0, left);
        Assert.Equal(["List turned 1"], heard);
    }

    [Fact]
    public void Two_quick_clicks_on_two_buttons_count_both_in_slow_frames_too()
    {
        using var canvas = new TestCanvas();
        Button(canvas, "Left", new Area(100, 100) { Offset = new(-300, 0) });
        Button(canvas, "Right", new Area(100, 100) { Offset = new(300, 0) });
        canvas.Press(660, 540);
        // No frame is stepped here, so this release and the next press arrive together. The
        // release must still count for the left button, although the pointer is on the right one
        // by then.
        canvas.Stage.Input.Release();
        canvas.Press(1260, 540);
        canvas.Release();
        Assert.Equal(["Left clicked", "Right clicked"], heard.Where(what => what.EndsWith("clicked", StringComparison.Ordinal)));
    }

    [Fact]
    public void A_click_within_one_frame_counts_and_a_button_destroyed_while_held_is_no_trouble()
    {
        using var canvas = new TestCanvas();
        var button = Button(canvas, "Button", new Area(200, 200));
        canvas.Stage.Input.Press(new(960, 540));
        canvas.Stage.Input.Release();
        canvas.Step();
        Assert.Equal("Button clicked", heard[^1]);

        heard.Clear();
        canvas.Press(960, 540);
        button.Destroy();
        canvas.Step();
        canvas.Release();
        // Nothing is entered, as the pointer has been over the button since the first click, and
        // nothing is sent to the destroyed button on release.
        Assert.Equal(["Button pressed"], heard);
    }

    [Fact]
    public void A_canvas_standing_in_the_world_is_clicked_through_the_camera()
    {
        using var canvas = new TestCanvas(1280, 720);
        var camera = new Camera { Size = 5 };
        canvas.Stage.Place(new SceneObject("Camera", camera) { Position = new(20, 10, 0) });
        // At a scale of 0.01 the area is 4 x 2 world units. The quarter turn makes it 2 wide and 4
        // high, from 21 to 23 and from 9 to 13, with the button's middle 1.5 above its centre.
        var popUp = canvas.Stage.Place(new SceneObject("PopUp", new Area(400, 200), new Canvas { Space = CanvasSpace.World })
        {
            Position = new(22, 11, 0), Rotation = 90, Scale = new(0.01f),
        });
        Button(canvas, "Use", Area.At(Anchors.Right, 0, 0, 100, 100), popUp);
        canvas.Step();

        // Turned a quarter, its right end points up.
        var end = camera.WorldToScreen(new Vector2(22, 12.5f));
        canvas.Click(end.X, end.Y);
        Assert.Equal("Use clicked", heard[^1]);
        heard.Clear();
        // This is where the button would be without the turn, and it lies outside the turned area.
        end = camera.WorldToScreen(new Vector2(23.5f, 11));
        canvas.Click(end.X, end.Y);
        Assert.DoesNotContain("Use clicked", heard);
    }

    sealed class Watcher(Action look) : Component, IUpdated
    {
        public void Update() => look();
    }
}
