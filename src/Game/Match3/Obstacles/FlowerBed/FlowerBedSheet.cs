using Cloudlift.Engine.Entities;
using static Cloudlift.Game.Match3.ItemTraits;

namespace Cloudlift.Game.Match3;

public struct FlowerBedItemComponent;

/// Never goes: in place of its last layer it sends flowers, and grows again.
static class FlowerBedSheet
{
    public static readonly ItemKind Kind = new ItemKind<FlowerBedItemComponent>(VisualTags.FlowerBed)
    {
        Group = Obstacle,
        StackLevel = FieldHierarchy.SimpleItem,
        Layers = DocumentLayer.ToLose,
        Traits = [Collectable, StopsCarpet, OutOfCarpet, HurtByMatches, HurtByRainbow],
        Icon = "FlowerBed",
        PlaneTarget = [ComponentType.Of<MultiplyDamagePlaneTargetComponent>()],
        // It never leaves. Ask for its flowers.
        Supply = LevelSupply.None,
        Look = new("FlowerBed", layers: 4) { Crumbs = "leaf crumb_earth" },
        Hits = [EffectLook.Hit(M3Setting.BoxExplosionAnimationSpeed, "#ffd0e4", SparkLook.Dust, 3)],
        Sound = M3SoundEvent.CollectBush,
    };
}
