using System.Numerics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Mathematics;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using static Cloudlift.Game.Gui.Widgets;

namespace Cloudlift.Game.Match3;

/// Goals and moves beside the board: at its left in a wide window, above it in a narrow one. The boosters stand across from them.
public sealed class LevelHud : Component, IInstaller, ICounterPlaces, ILateUpdated
{
    const int Slots = 3;
    const float SlotWidth = 300, SlotHeight = 112, Edge = 52;

    /// A narrow window makes the canvas small: there everything is larger on it. One that is nearly square has no room for that.
    static float Larger(Vector2 size) => Math.Clamp(1.5f - (size.X / size.Y - 0.75f) * 1.25f, 1, 1.5f);

    /// Of the line below the board.
    const float WordsEdge = 14, WordsHeight = 60;

    [Inject] readonly Board board = null!;

    Area canvas = null!, panel = null!, slots = null!, title = null!, moves = null!, bonus = null!, banner = null!;
    Area? boosters;
    readonly List<Area> words = [];
    readonly List<SceneObject> corners = [];
    Grid order = null!;
    Vector2 seen;
    (int Slots, bool Bonus) seenParts;

    public static SceneObject Build()
    {
        var hud = new LevelHud { order = new Grid(SlotWidth, SlotHeight) { Columns = 1 } };
        var goals = new SceneObject[Slots];
        for (var i = 0; i < Slots; i++)
            goals[i] = MissionGoalViewController.Build(i, SlotWidth, SlotHeight);

        var list = new SceneObject("Slots", new Area(), hud.order).With(goals);
        var heading = Text("Goals", Style.Large);
        var box = new SceneObject("Goals", new Area(),
            new Picture("interface/panel_shadow") { Overhang = new(26, 26, 10, 46), BorderScale = Style.PanelEdge, Color = Color.White.WithAlpha(0.6f) },
            new Picture("interface/panel") { BorderScale = Style.PanelEdge }, new GoalTarget(goals), heading, list);
        var badge = MissionMoveViewController.Build();
        var bonus = MissionAccumBonusViewController.Build();
        var banner = NoMoveHintController.Build();
        var root = new SceneObject("LevelHud", new Canvas(), new GoalsIniter(goals, heading), hud, box, badge, bonus, banner,
            new SceneObject("Flights", Area.Fill(), new FlyItemsController()));

        (hud.canvas, hud.panel, hud.slots, hud.title, hud.moves, hud.bonus, hud.banner) =
            (Area.Of(root), Area.Of(box), Area.Of(list), Area.Of(heading), Area.Of(badge), Area.Of(bonus), Area.Of(banner));
        foreach (var area in new[] { hud.slots, hud.title })
            area.IgnoresLayout = true;
        return root;
    }

    public void Install(Container container) => container.Bind<ICounterPlaces>(this);

    public Vector2 Bonus => InWorld(bonus);
    public Vector2 Moves => InWorld(moves);

    Vector2 InWorld(Area area) => Camera.Main(Stage) is { } camera ? camera.ScreenToWorld(area.ScreenBounds.Centre) : default;

    /// Keeps a place for the boosters, a grid that is as large as they are. Like what is said below the board they stand on a canvas over the whole window.
    public void MakeRoom(Area boosters) => (this.boosters, seen) = (boosters, default);

    /// Keeps the line below the board for these words; one text at a time stands there.
    public void SayBelow(Area text)
    {
        words.Add(text);
        seen = default;
    }

    /// What hangs on a corner of the window grows with everything else.
    public void Grow(SceneObject corner)
    {
        corners.Add(corner);
        seen = default;
    }

    public void LateUpdate()
    {
        var size = canvas.Size;
        var count = 0;
        for (var i = 0; i < Slots; i++)
            count += slots.Object.Children[i].Active ? 1 : 0;
        var parts = (count, HasBonus);
        if (size == seen && parts == seenParts)
            return;
        (seen, seenParts) = (size, parts);
        Arrange(size, Math.Max(1, count));
    }

    /// Not every level has a bar to fill.
    bool HasBonus => bonus.Object.Children[0].Active;

    void Arrange(Vector2 size, int count)
    {
        var isWide = size.X >= size.Y * 1.15f;
        var free = isWide ? Beside(size, count) : Above(size, count);
        var larger = isWide ? 1 : Larger(size);
        foreach (var corner in corners)
            corner.Scale = new(larger);
        banner.Offset = (free.Centre - new Vector2(0.5f)) * size;
        if (words.Count > 0)
        {
            foreach (var text in words)
            {
                text.Object.Scale = new(larger);
                Put(text, Anchors.At(free.Centre.X, free.Y), new(0.5f, 0), new(0, WordsEdge * larger), new(free.Width * size.X / larger, WordsHeight));
            }
            // In a wide window it fits below the board, unless baskets hang there.
            var below = !isWide || board.Level.LevelVaseTargets.Count > 0 ? WordsHeight * larger / size.Y : 0;
            free = new(free.X, free.Y + below, free.Width, free.Height - below);
        }
        if (Stage.Find<BoardCamera>() is { } camera)
            camera.Free = free;
    }

    Rect Beside(Vector2 size, int count)
    {
        // In a very wide window all moves towards the middle.
        const float Widest = 1.9f;
        var aside = Math.Max(0, size.X - size.Y * Widest) / 2;
        var edge = aside + Edge;
        order.Columns = 1;
        panel.Object.Scale = moves.Object.Scale = bonus.Object.Scale = Vector2.One;
        var height = 150 + count * SlotHeight + 110;
        Put(panel, Anchors.TopLeft, new(0, 1), new(edge, -84), new(430, height));
        Put(title, Anchors.Top, new(0.5f, 1), new(0, -40), title.Size);
        Put(slots, Anchors.Top, new(0.5f, 1), new(0, -132), new(SlotWidth, count * SlotHeight));
        Put(moves, Anchors.TopLeft, new(0.5f), new(edge + 215, -84 - height - 4), moves.Size);
        Put(bonus, Anchors.TopLeft, new(0.5f), new(edge + 215, -84 - height - 200), bonus.Size);
        var (left, right) = ((edge + 430 + 20) / size.X, aside / size.X + 0.06f);
        if (boosters != null)
        {
            PutBoosters(boosters, 1, Vector2.One, Anchors.Right, new(1, 0.5f), new(-aside - Edge / 2, 0));
            right = Math.Max(right, (aside + boosters.Size.X + Edge) / size.X);
        }
        return new(left, 0, 1 - left - right, 1);
    }

    Rect Above(Vector2 size, int count)
    {
        // The badges stand on the panel's edges, and reach so far beyond them. In the corner are the buttons.
        const float Height = 250, Badge = 150;
        order.Columns = count;
        var (width, beyond) = (count * SlotWidth + 130, HasBonus ? Badge : 0);
        var larger = Larger(size);
        var buttons = 160 * larger;
        var scale = Math.Min(larger, (size.X - Edge - buttons) / (Badge + width + beyond));
        var middle = (Edge - buttons + (Badge - beyond) * scale) / 2;
        panel.Object.Scale = moves.Object.Scale = bonus.Object.Scale = new(scale);
        Put(panel, Anchors.Top, new(0.5f, 1), new(middle, -Edge), new(width, Height));
        Put(title, Anchors.Top, new(0.5f, 1), new(0, -26), title.Size);
        Put(slots, Anchors.Top, new(0.5f, 1), new(0, -106), new(count * SlotWidth, SlotHeight));
        Put(moves, Anchors.Top, new(0.5f), new(middle - (width / 2 + 50) * scale, -Edge - Height / 2 * scale), moves.Size);
        Put(bonus, Anchors.Top, new(0.5f), new(middle + (width / 2 + 50) * scale, -Edge - Height / 2 * scale), bonus.Size);
        var below = 0f;
        if (boosters != null)
        {
            PutBoosters(boosters, boosters.Object.Children.Count, new(larger), Anchors.Bottom, new(0.5f, 0), new(0, Edge));
            below = (boosters.Size.Y * larger + 1.5f * Edge) / size.Y;
        }
        return new(0, below, 1, 1 - below - (Height * scale + 1.5f * Edge) / size.Y);
    }

    static void PutBoosters(Area boosters, int columns, Vector2 scale, Anchors anchors, Vector2 pivot, Vector2 offset)
    {
        boosters.Object.Need<Grid>().Columns = columns;
        boosters.Object.Scale = scale;
        (boosters.Anchors, boosters.Pivot, boosters.Offset) = (anchors, pivot, offset);
    }

    static void Put(Area area, Anchors anchors, Vector2 pivot, Vector2 offset, Vector2 size) =>
        (area.Anchors, area.Pivot, area.Offset, area.Size) = (anchors, pivot, offset, size);
}
