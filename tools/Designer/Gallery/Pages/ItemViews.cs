/*
 * Lays out item views on an ItemStand as a chart with names. Show first fills a grid with the
 * looks that have no strategy of their own, one view for each layer, and then sets a row of chosen
 * larger items below it, spaced by their widths.
 */
using System.Numerics;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Match3;

namespace Cloudlift.Gallery.Pages;

/// Every kind of item as the board shows it, with all its layers. Covers lie over a piece.
sealed class ItemViews : IGalleryPage
{
    const int Columns = 17;

    public IEnumerable<SceneObject> Build() => ItemStand.Build(5.6f, Show);

    static void Show(ItemStand stand)
    {
        var (x, y) = (0, 0);
        // A look without layers is shown once, as layer 0; one with three layers is shown as 1, 2
        // and 3.
        foreach (var look in ItemSheets.Kinds.All.Select(kind => kind.Look).OfType<ItemLook>().Where(look => look.Strategy == null))
            for (var layer = Math.Min(1, look.Layers.Length); layer <= look.Layers.Length; layer++)
            {
                // Centres the seventeen columns: x runs from -8.64 to 8.64.
                var at = new Vector2((x - (Columns - 1) / 2f) * 1.08f, 4.7f - y * 1.42f);
                var view = stand.Add(look.Tag, layer, at);
                if (look.IsCover)
                {
                    // A cover is shown with something to cover: the red item is hidden as a view
                    // of its own and handed to the cover.
                    var below = stand.Add(VisualTags.RedItem, 0, at, onCell: false);
                    below.HideVisual();
                    view.InitUnderLayer(below);
                }
                stand.Name(layer > 1 ? $"{layer}" : $"{look.Tag}", at - new Vector2(0, 0.66f), 17);
                (x, y) = x + 1 < Columns ? (x + 1, y) : (0, y + 1);
            }

        // The left edge of the next item. A width of 2 puts the name at left + 1 and moves the
        // edge on by 2.3.
        var left = -8.8f;
        foreach (var (tag, layer, width) in new[]
        {
            (VisualTags.Bush, 3, 2), (VisualTags.Bush, 7, 2), (VisualTags.Wheel, 3, 2), (VisualTags.Tray, 1, 2),
            (VisualTags.Fresco, 0, 1), (VisualTags.Fresco, 1, 2), (VisualTags.Fresco, 3, 4),
        })
        {
            var view = stand.Add(tag, layer, new(left + 0.5f, -4.6f), onCell: false);
            (view.ViewStrategy as ITrayView)?.InitBerries([VisualTags.RedItem, VisualTags.GreenItem, VisualTags.BlueItem, VisualTags.VioletItem]);
            stand.Name($"{tag} {layer}", new(left + width / 2f, -5.3f), 17);
            left += width + 0.3f;
        }
    }
}
