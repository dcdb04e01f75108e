using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Refills the board with colours.
public sealed class SimpleDropSystem : EmitterSystem
{
    Query rows = null!;
    float afterSpawnDelay;

    protected override void Created()
    {
        base.Created();
        rows = World.Query(Match.All<FieldEmitterComponent, WeightComponent, ItemSource, SimpleItemComponent>().None<SpecialDropRulesComponent>());
    }

    protected internal override void ReadSettings()
    {
        base.ReadSettings();
        afterSpawnDelay = Setting(M3Setting.AfterSpawnDelay);
    }

    /// To be called when the drop tables have changed.
    public void InitEmittersExternal() => InitEmitters();

    protected override Emitter[] ReadEmitters() => ReadEmitters(rows);

    protected override void Drop(Emitter[] emitters)
    {
        foreach (var emitter in emitters)
            if (IsOpen(emitter))
            {
                var item = Board.Factory.ConvertSimpleItem(GetItemToDrop(emitter), emitter.Start, FieldHierarchy.SimpleItem);
                World.Add(item, new AfterSpawnDelayComponent(afterSpawnDelay));
                Drop(item, emitter);
            }
    }
}
