/*
 * Sets up a camera, a board and a stand, then lets a page's callback place item views and
 * captions. Build makes the objects; once the stand has started, it calls the callback, which uses
 * Add and Name.
 */
using System.Numerics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Match3;

namespace Cloudlift.Gallery;

/// Shows item views from the game's own pool wherever a page wants them. Time stands still: only the page moves them.
sealed class ItemStand(Action<ItemStand> show) : Component
{
    [Inject] readonly Pictures pictures = null!;
    [Inject] readonly M3VisualPool pool = null!;

    /// <summary>
    /// Captions are laid out at a hundred units to one of the world, and the scale of 0.01 brings
    /// them back: a place of (1.5, -2) becomes an offset of (150, -200).
    /// </summary>
    readonly SceneObject names = new("Names", new Area(3000, 3000), new Canvas { Space = CanvasSpace.World, SortingOrder = 50 }) { Scale = new(0.01f) };

    [Inject] public Board Board { get; private set; } = null!;

    public static IEnumerable<SceneObject> Build(float size, Action<ItemStand> show) =>
    [
        new("Camera", new Camera { Size = size, Background = Color.Parse("#42649a") }),
        new("Board", new WorldBridge(), new SceneObject("Items", new M3VisualPool()), new SceneObject("Crumbs", new Crumbs())),
        new("Stand", new ItemStand(show)),
    ];

    protected override void Created()
    {
        // The time scale is shared beyond this object, so Destroyed sets it to 1 again.
        Time.Scale = 0;
        Object.Add(names);
    }

    protected override void Started() => show(this);
    protected override void Destroyed() => Time.Scale = 1;

    public M3ViewController Add(VisualTags tag, int layer, Vector2 at, bool onCell = true)
    {
        if (onCell)
            Object.Add(new SceneObject("Cell", new SpriteRenderer(pictures["board/cell_light"]) { SortingOrder = BoardOrder.Field }) { Position = new(at, 0) });
        // Each view gets a new entity in the board's world, even when it stands at the same place
        // as another.
        return (M3ViewController)pool.GetItemFromPool(tag, new(at, 0), Board.World.Create(), layer)!;
    }

    public void Name(string text, Vector2 at, float size = 20) =>
        names.Add(new SceneObject("Name", new Area(150, 30) { Offset = at * 100 }, new Label(text) { FontSize = size, SmallestFontSize = 9, Wraps = false }));
}
