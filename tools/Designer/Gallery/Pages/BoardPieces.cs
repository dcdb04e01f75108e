using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Gallery.Pages;

/// Every piece of the board on its cell, with its name and all its layers, as large as in a level.
public sealed class BoardPieces : IGalleryPage
{
    [Inject] readonly Pictures pictures = null!;

    const int Columns = 16;

    static readonly string[] Pieces =
    [
        "chip_red", "chip_green", "chip_blue", "chip_yellow", "chip_cyan", "chip_violet", "FlowerChip", "Cherry",
        "rocket", "vertical", "bomb", "fly", "diskoBall", "berry_red", "berry_green", "berry_blue",
        "Box_1", "Box_2", "Box_3", "Box_4", "Box_5", "Cookie_1", "Cookie_2", "Cookie_3", "Cookie_4", "GiftBox_1", "GiftBox_2", "GiftBox_3",
        "Cupid_1", "Cupid_2", "Cupid_3", "Donut",
        "FlowerBed_1", "FlowerBed_2", "FlowerBed_3", "FlowerBed_4", "Ice_1", "Ice_2", "Ice_3", "Rope_1", "Rope_2", "Rope_3", "Foam", "Lyre",
        "Mist_1", "Mist_2", "Mist_3", "Carpet",
        "Sand_1", "Sand_2", "Sand_3", "FrescoBlocker_1", "FrescoBlocker_2", "FrescoBlocker_3", "dig_0", "VaseCollector",
        "Bush", "PottersWheel", "wheel_vase_1", "wheel_vase_2", "wheel_vase_3", "DropZone", "port_in", "port_out",
    ];

    public IEnumerable<SceneObject> Build()
    {
        var rows = (Pieces.Length + Columns - 1) / Columns;
        yield return new SceneObject("Camera", new Camera { Size = 4.8f, Background = Color.Parse("#42649a") });
        var names = new SceneObject("Names", new Area(1800, 1000), new Canvas { Space = CanvasSpace.World, SortingOrder = 5 }) { Scale = new(0.01f) };
        for (var i = 0; i < Pieces.Length; i++)
        {
            var (x, y) = (i % Columns * 1.04f - (Columns - 1) * 0.52f, (rows - 1) * 0.85f - i / Columns * 1.7f + 0.2f);
            yield return new SceneObject("Cell", new SpriteRenderer(pictures["board/cell_light"]) { SortingOrder = -1 }) { Position = new(x, y, 0) };
            yield return new SceneObject(Pieces[i], new SpriteRenderer(pictures[$"board/{Pieces[i]}"])) { Position = new(x, y, 0) };
            names.Add(new SceneObject("Name", new Area(98, 30) { Offset = new(x * 100, y * 100 - 68) },
                new Label(Pieces[i].Replace("FrescoBlocker", "Fresco")) { FontSize = 17, SmallestFontSize = 9, Wraps = false }));
        }
        yield return names;
    }
}
