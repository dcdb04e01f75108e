/*
 * Replaces the drop entries of the board in a single update while a NeedDropChangeComponent
 * exists. The old entries are destroyed, each placed emitter gets one new entry per colour, and
 * SimpleDropSystem is then told to set up its emitters again. The request is destroyed last, so
 * one request leads to one swap.
 */
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// On request, lets every emitter drop the plain colours and nothing else, all equally often.
public sealed class EmittersDropChangeSystem : BoardSystem
{
    const int Weight = 100;

    Query condition = null!, drop = null!, emitters = null!, flowerBeds = null!;

    protected override void Created()
    {
        condition = Require<NeedDropChangeComponent>();
        // Entries carry the emitter's component but no position, which tells them from the
        // emitters themselves.
        drop = Find(Match.All<FieldEmitterComponent>().None<PositionComponent>());
        emitters = Find<FieldEmitterComponent, PositionComponent>();
        flowerBeds = Find<PositionComponent, FlowerBedItemComponent>();
    }

    protected override void Update(float delta)
    {
        World.Destroy(drop);
        var colours = flowerBeds.IsEmpty ? FieldItemTypeHelper.ConstColours : FieldItemTypeHelper.ConstColoursWithFlower;
        foreach (var emitter in emitters)
            foreach (var colour in colours)
                World.Create(World.Get<FieldEmitterComponent>(emitter), new WeightComponent(Weight),
                    new ItemSource(Board.Kinds.GetTagByType(colour)), new SimpleItemComponent());
        World.System<SimpleDropSystem>().InitEmittersExternal();
        World.Destroy(condition);
    }
}
