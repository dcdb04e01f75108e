/*
 * Builds a small scene without a level: a camera, the map's services, and one thing in up to two
 * of its looks, with a standing figure on each cell of its contour. The id is looked up in three
 * item types, and the type found decides which field of the place is filled. Figures and thing are
 * placed through the same cell-to-world conversion, so the picture shows who covers whom.
 */
using System.Numerics;
using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Mathematics;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Library;
using Cloudlift.Game.Map.Field;
using Cloudlift.Game.Map.Ground;
using Cloudlift.Game.Map.Objects;

namespace Cloudlift.Gallery.Pages;

/// A thing with somebody on every cell around it, in each of its looks: does it hide whom it should? `Designer page Neighbours:108`.
sealed class Neighbours(string thing = "108") : IGalleryPage
{
    [Inject] readonly LibAllMapItems items = null!;
    [Inject] readonly AssetStore assets = null!;
    [Inject] readonly Pictures pictures = null!;

    public IEnumerable<SceneObject> Build()
    {
        yield return new SceneObject("Camera", new Camera { Size = 3, Background = Color.Parse("#7cc04e") }) { Position = new(4.5f, 2.2f, 0) };
        yield return new SceneObject("Services", new MapThings.Services(assets.Content));
        var states = MapObjectStates.Read(assets.Content);
        // The first type that knows the id wins. If none does, Find gives the enum's default
        // value, and the lookup below throws unless that type has the id.
        var type = Array.Find([MapItemType.QuestItem, MapItemType.SimpleItem, MapItemType.QuestDecorItem], type => items[type]?[int.Parse(thing)] != null);
        var item = items[type]?[int.Parse(thing)] ?? throw new InvalidDataException($"There is no thing {thing}");
        var middle = new MapCell(2, 4);
        // Orders 0, 0, 1, 2 give the looks 0 and 1. A thing without states is shown once, with
        // look 0.
        foreach (var look in (item.States ?? []).Select(state => state.VisualOrder).DefaultIfEmpty(0).Distinct().Take(2))
        {
            var place = new GameLevelSettings.MapObjectPlace(item.Id, default, Only(MapItemType.QuestItem), Only(MapItemType.SimpleItem), Only(MapItemType.QuestDecorItem)) { Shift = ExplorationTilePosition.CellCenterToWorld(middle) };
            yield return new SceneObject($"{item.Id}", new MapObjectController(place, item.Chapter), new MapItemView(), new MapThings.Looks(look, 0));
            // The contour follows the tiles of this very look; a look without tiles counts as one
            // cell.
            foreach (var cell in HexTileSizeHelper.GetCellsPositions(middle, HexTileSizeHelper.GetContour(states[place.LibId, look].Tiles ?? ObjectTileSize.OneCell)))
                yield return new SceneObject("Somebody", new SpriteRenderer(pictures["people/mara_stand"]) { SortingOrder = MapOrder.Standing })
                    { Position = CorrectionZHelper.GetZCorrection(ExplorationTilePosition.CellCenterToWorld(cell)), Scale = new Vector2(Standing.Size) };
            // The second look stands five columns further on, at column 7 instead of 2.
            middle = middle with { X = middle.X + 5 };
        }

        uint Only(MapItemType its) => its == type ? (uint)item.Id : 0;
    }
}
