using System.Numerics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Mathematics;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Map.Field;

namespace Cloudlift.Game.Map.Ground;

/// A piece of cloud over each cell that lies under one.
public sealed class CloudsTilemapRender(GameLevelSettings settings) : Component
{
    /// So much further in front a cloud hides what stands on its own cell.
    static readonly Vector2 front = new(0, -0.3f);

    [Inject] readonly Pictures pictures = null!;
    [Inject] readonly CloudTilemapController clouds = null!;

    readonly List<(MapCell Cell, SceneObject Cloud)> pieces = [];

    protected override void Created()
    {
        foreach (var (cell, _) in GameLevelSettings.Cells(settings.Clouds).Where(tile => clouds.IsCovered(tile.Cell)))
        {
            var place = ExplorationTilePosition.CellCenterToWorld(cell);
            var cloud = new SceneObject("Cloud", new SpriteRenderer(pictures[$"map/cloud_tile_{1 + (cell.X * 5 + cell.Y) % 3}"]) { SortingOrder = MapOrder.Standing })
            {
                Position = new(place, CorrectionZHelper.GetZCorrection(place + front).Z),
            };
            pieces.Add((cell, cloud));
            Object.Add(cloud);
        }
        clouds.OnOpenCloudRegion += Open;
    }

    protected override void Destroyed() => clouds.OnOpenCloudRegion -= Open;

    void Open(CloudRegion region)
    {
        foreach (var (_, cloud) in pieces.Where(piece => !clouds.IsCovered(piece.Cell)))
            cloud.Destroy();
        pieces.RemoveAll(piece => !clouds.IsCovered(piece.Cell));
    }
}
