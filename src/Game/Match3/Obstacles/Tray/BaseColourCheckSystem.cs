using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Trays lose the berry whose colour is being collected beside them: each tray one berry a colour, whichever of its cells is hit.
/// <typeparam name="TReact">on the parts of trays that feel this kind of source</typeparam>
/// <typeparam name="TProcessed">on what has had its effect</typeparam>
/// <param name="sources">who strikes, besides being a colour that is collected</param>
public abstract class BaseColourCheckSystem<TReact, TProcessed>(Match sources) : BoardSystem where TProcessed : struct
{
    Query collected = null!, parts = null!;
    SplitDamageDisposeSystem splitDamage = null!;
    WallInfoSystem walls = null!;
    float collectDelay;

    /// Whether a part that was hit feels no other hit of this kind until its tray has answered.
    protected virtual bool MarksParts => false;

    protected override void Created()
    {
        RequireMainLoop();
        collected = Require(sources.And<AccessibleComponent, PositionComponent, FieldItemComponent>()
            .And<CollectQueueComponent, SimpleItemComponent>().None<TProcessed>());
        parts = Require(Match.All<TReact, AccessibleComponent, PositionComponent, FieldItemComponent, LargeItemPartComponent>()
            .None<TProcessed, ObstacleCollectBlockComponent>());
        splitDamage = World.System<SplitDamageDisposeSystem>();
        walls = World.System<WallInfoSystem>();
    }

    protected internal override void ReadSettings() => collectDelay = Setting(M3Setting.BoxAreaDelay);

    protected override void Update(float delta)
    {
        foreach (var source in collected)
        {
            var tag = (VisualTags)World.Get<SimpleItemComponent>(source).TagInt;
            // Flowers stand in for violet.
            ProcessNear(World.Get<PositionComponent>(source).Position, tag == VisualTags.FlowerChip ? VisualTags.VioletItem : tag);
            World.Add<TProcessed>(source);
        }
    }

    void ProcessNear(Cell source, VisualTags tag)
    {
        var colour = TrayHelper.GetColour(tag);
        foreach (var part in parts)
        {
            var tray = World.Get<LargeItemPartComponent>(part).Item;
            var cell = World.Get<PositionComponent>(part).Position;
            if (!World.Has<DoubleItemCoreComponent>(tray) || (World.Get<DoubleItemCoreComponent>(tray).Colours & colour) == 0
                || Cell.Distance(cell, source) > 1 || walls.WallBlocksLine(cell, source - cell))
                continue;
            splitDamage.CreateDamage(cell, collectDelay, SplitDamageType.Colour, tag, splitDamage.IncrementSourceId());
            World.Get<DoubleItemCoreComponent>(tray).Colours &= ~colour;
            Sounds.Invoke(M3SoundEvent.CollectPlate);
            if (MarksParts)
                World.Add<TProcessed>(part);
        }
    }
}
