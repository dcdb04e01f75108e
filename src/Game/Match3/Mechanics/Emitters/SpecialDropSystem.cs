using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Lets items of a limited kind drop in while their mark exists, one a frame at most.
/// An emitter's chance for one is that of its whole table, colours included.
/// <param name="lastDecides">of several open emitters only the last one counts, so that more of them don't mean more items</param>
public abstract class SpecialDropSystem<TKind, TMark>(VisualTags tag, bool lastDecides) : EmitterSystem
{
    Query rows = null!, limits = null!;

    protected override void Created()
    {
        base.Created();
        Require<SpecialDropRulesComponent>();
        Require<TMark>();
        rows = World.Query<FieldEmitterComponent, WeightComponent, ItemSource>();
        limits = World.Query<DropLimitComponent, TKind>();
    }

    protected abstract Entity CreateItem(Cell cell);

    protected override Emitter[] ReadEmitters() => [.. ReadEmitters(rows).Where(emitter => emitter.Kinds.Contains(tag))];

    protected override void Drop(Emitter[] emitters)
    {
        Emitter? chosen = null;
        foreach (var emitter in emitters)
            if (IsOpen(emitter))
            {
                chosen = GetItemToDrop(emitter) == tag ? emitter : null;
                if (chosen != null && !lastDecides)
                    break;
            }
        if (chosen == null)
            return;
        Drop(CreateItem(chosen.Start), chosen);
        World.Get<DropLimitComponent>(limits.First).RemainToSpawn--;
    }
}
