/*
 * Declares the wheel as an item kind, with its layers, look, sound and the loader of its drop
 * zones. The hit system and the view count with the same LayersOfAVase as the kind, so they agree
 * on when a vase is finished.
 */
using Cloudlift.Engine.Entities;
using static Cloudlift.Game.Match3.ItemTraits;

namespace Cloudlift.Game.Match3;

public struct WheelCoreComponent;

/// Turns vases and throws each onto the field once it is ready.
static class WheelSheet
{
    /// <summary>
    /// The view indexes its shapes by the remainder of this number, so a higher value needs more
    /// shapes there.
    /// </summary>
    public const int LayersOfAVase = 3;

    public static readonly ItemKind Kind = new ItemKind<WheelCoreComponent>(VisualTags.Wheel)
    {
        Group = Obstacle,
        StackLevel = FieldHierarchy.SimpleItem,
        // The document's layers are its vases.
        Layers = DocumentLayer.ToLose,
        HitsEach = LayersOfAVase,
        MostLayers = 1 + WheelViewStrategy.Stones,
        Traits = HitThroughParts,
        IsLarge = true,
        Icon = "PottersWheel",
        PlaneTarget = [ComponentType.Of<SingleDamagePlaneTargetComponent>()],
        Load = WheelDropZoneLoadController.ConvertWheelDropZone,
        Look = new("wheel") { Crumbs = "crumb_clay crumb_stone", Explosion = EffectLook.Push(3, 0.7f),
            Centre = new(0.5f), Strategy = () => new WheelViewStrategy() },
        Sound = M3SoundEvent.TurnWheel,
    };
}
