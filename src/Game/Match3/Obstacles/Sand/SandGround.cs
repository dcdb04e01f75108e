namespace Cloudlift.Game.Match3;

/// The patches under the sand: one for all heaps that lie side by side.
public sealed class SandGround() : JoinedGround("sand", BoardOrder.Sand), IFieldEffectViews
{
    protected override void Created()
    {
        base.Created();
        Board.Views.FieldEffects = this;
    }

    public void CalcMesh(FieldEffectType type, HashSet<Cell> cells)
    {
        if (type == FieldEffectType.Sand)
            CalcMesh(cells);
    }
}
