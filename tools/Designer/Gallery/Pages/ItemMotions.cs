/*
 * Draws each motion as a row of thirteen still pictures of the same item. Build hands Show to
 * ItemStand, and Show calls Strip once for each row with a callback that starts the motion. Strip
 * makes a fresh view for each picture, starts it and advances it to its moment, so nothing depends
 * on the time that passes while the page is open.
 */
using System.Numerics;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Match3;

namespace Cloudlift.Gallery.Pages;

/// What items do, as strips of film: one row for each motion, from its beginning to its end.
sealed class ItemMotions : IGalleryPage
{
    const int Moments = 13;

    public IEnumerable<SceneObject> Build() => ItemStand.Build(6.1f, Show);

    static void Show(ItemStand stand)
    {
        Strip(stand, 0, ItemMotion.Spawn, VisualTags.RedItem, 0, view => view.OnSpawn());
        Strip(stand, 1, ItemMotion.MoveEnd, VisualTags.GreenItem, 0, view => view.OnMoveEnd(speed: 14));
        Strip(stand, 2, ItemMotion.Hint, VisualTags.BlueItem, 0, view => view.OnHint(Cell.Right));
        Strip(stand, 3, ItemMotion.Shake, VisualTags.Mist, 2, view => view.OnShake());
        Strip(stand, 4, ItemMotion.ReduceLayer, VisualTags.Box, 3, view => view.OnLayerChange(2, true));
        Strip(stand, 5, ItemMotion.ToOff, VisualTags.Lyre, 0, view => view.OnToOff());
        Strip(stand, 6, ItemMotion.Collect, VisualTags.YellowItem, 0, view => view.OnCollect());
        // The item below has to be there, hidden and given to the cover before OnCollect, which is
        // to uncover it.
        Strip(stand, 7, ItemMotion.Uncover, VisualTags.Ice, 1, view =>
        {
            var below = stand.Add(VisualTags.BlueItem, 0, new(view.Object.Position.X, view.Object.Position.Y), onCell: false);
            below.HideVisual();
            view.InitUnderLayer(below);
            view.OnCollect();
        });
        Strip(stand, 8, ItemMotion.SpawnBomb, VisualTags.RocketVertical, 0, view =>
        {
            // Row 0 calls OnSpawn as well; what sets this one apart is the component, so it has to
            // be on the entity before the call.
            stand.Board.World.Add<SpawnDelayComponent>(view.LinkedEntity);
            view.OnSpawn();
        });
        Strip(stand, 9, ItemMotion.CollectFigure, VisualTags.VioletItem, 0, view =>
        {
            // Its bomb appears one cell to the right and one above.
            var world = stand.Board.World;
            var here = new Vector2(view.Object.Position.X, view.Object.Position.Y);
            // The board has one ZeroCell while each picture stands elsewhere, so it is moved to
            // this view before each OnCollect.
            stand.Board.Positions.ZeroCell = here + new Vector2(0.5f);
            world.Add(view.LinkedEntity, new FigureRootComponent(world.Create(new ItemSource(VisualTags.Bomb)), Cell.Zero));
            view.OnCollect();
        });
        Strip(stand, 10, ItemMotion.Cheer, VisualTags.CyanItem, 0, view => view.AnimControl.Play(ItemMotion.Cheer));
    }

    static void Strip(ItemStand stand, int row, ItemMotion motion, VisualTags tag, int layer, Action<M3ViewController> begin)
    {
        // Rows go down from 5.45 by 1.09, so the last, row 10, lies at -5.45 and the strips are
        // centred.
        var y = 5.45f - row * 1.09f;
        stand.Name($"{motion.Name}, {motion.Length} s", new(-8.9f, y), 17);
        for (var i = 0; i < Moments; i++)
        {
            // The pictures run from x = -6.54 to 8.34. The shift of 0.9 to the right leaves room
            // for the name at the left edge.
            var view = stand.Add(tag, layer, new((i - (Moments - 1) / 2f) * 1.24f + 0.9f, y));
            begin(view);
            // The factor keeps the last picture just short of the end, at 99.9% of the length, so
            // the motion is not yet over there. The first one is advanced by 0.
            view.AnimControl.Advance(motion.Length * 0.999f * i / (Moments - 1));
        }
    }
}
