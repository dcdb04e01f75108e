using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Game.Match3;

/// The patches under the sand: one for all heaps that lie side by side.
public sealed class SandGround : Component, IFieldEffectViews
{
    [Inject] readonly Board board = null!;
    [Inject] readonly AssetStore assets = null!;

    readonly Mesh mesh = new();
    JoinedTiles? tiles;

    protected override void Created() => board.Views.FieldEffects = this;

    public void CalcMesh(FieldEffectType type, HashSet<Cell> cells)
    {
        if (type != FieldEffectType.Sand)
            return;
        if (tiles is null)
        {
            tiles = new(assets.Content, "sand_light");
            Object.Add(new MeshRenderer(mesh, tiles.Texture) { SortingOrder = BoardOrder.Sand });
        }
        tiles.Draw(mesh, cells, board.Positions);
    }
}
