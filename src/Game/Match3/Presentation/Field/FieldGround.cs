using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Game.Match3;

/// The blue ground under the pieces, in the shape of the level.
public sealed class FieldGround : Component
{
    [Inject] readonly Board board = null!;
    [Inject] readonly AssetStore assets = null!;
    [Inject] readonly Levels.IFinite loader = null!;

    protected override void Created() => loader.OnLoadFinish += Draw;

    void Draw()
    {
        var mesh = new Mesh();
        var tiles = new JoinedTiles(assets.Content, "field_light");
        tiles.Draw(mesh, board.Matrix.Tiles.Select(tile => new Cell(tile.Pos2IntX, tile.Pos2IntY)), board.Positions);
        Object.Add(new MeshRenderer(mesh, tiles.Texture) { SortingOrder = BoardOrder.Field });
    }
}
