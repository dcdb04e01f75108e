using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Refills the board with colours.
public sealed class SimpleDropSystem : EmitterSystem
{
    Emitter[]? emitters;
    Query rows = null!;
    float afterSpawnDelay;

    protected override void Created()
    {
        base.Created();
        rows = World.Query(Match.All<FieldEmitterComponent, WeightComponent, ItemSource, SimpleItemComponent>().None<SpecialDropRulesComponent>());
        Require<FieldPlaceComponent, FieldPlaceEmptyComponent>();
    }

    protected internal override void ReadSettings()
    {
        base.ReadSettings();
        afterSpawnDelay = Setting(M3Setting.AfterSpawnDelay);
    }

    /// To be called when the drop tables have changed.
    public void InitEmittersExternal() => emitters = ReadEmitters(rows);

    protected override void Update(float delta)
    {
        foreach (var emitter in emitters ??= ReadEmitters(rows))
            if (IsOpen(emitter))
            {
                var item = Board.Factory.ConvertSimpleItem(GetItemToDrop(emitter), emitter.Start, FieldHierarchy.SimpleItem);
                World.Add(item, new AfterSpawnDelayComponent(afterSpawnDelay));
                Drop(item, emitter);
            }
    }
}
