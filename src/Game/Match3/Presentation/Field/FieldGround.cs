using Cloudlift.Engine.Injection;

namespace Cloudlift.Game.Match3;

/// The blue ground under the pieces, in the shape of the level.
public sealed class FieldGround() : JoinedGround("field", BoardOrder.Field)
{
    [Inject] readonly IFinite loader = null!;

    protected override void Created()
    {
        base.Created();
        loader.OnLoadFinish += () => CalcMesh(Board.Matrix.Tiles.Select(tile => new Cell(tile.Pos2IntX, tile.Pos2IntY)));
    }
}
