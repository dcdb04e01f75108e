using Cloudlift.Engine.Entities;
using Cloudlift.Game.Match3.Levels;
using static Cloudlift.Game.Match3.ItemTraits;

namespace Cloudlift.Game.Match3;

public struct WheelCoreComponent;

/// Turns vases and throws each onto the field once it is free.
static class WheelSheet
{
    const int LayersOfAVase = 3;

    public static readonly ItemKind Kind = new ItemKind<WheelCoreComponent>(VisualTags.Wheel)
    {
        Group = Obstacle,
        StackLevel = FieldHierarchy.SimpleItem,
        // The document's layers are its vases.
        Layers = DocumentLayer.Shown,
        Traits = HitThroughParts,
        Finish = (board, wheel, layer) =>
        {
            board.World.Add(wheel, new WheelLifeComponent(layer + 1));
            board.World.Add(wheel, new LayerComponent(LayersOfAVase));
        },
        IsLarge = true,
        Icon = "PottersWheel",
        PlaneTarget = [ComponentType.Of<SingleDamagePlaneTargetComponent>()],
        Load = WheelDropZoneLoadController.ConvertWheelDropZone,
        Look = new("wheel") { Crumbs = "crumb_clay crumb_stone", Centre = new(0.5f), Strategy = () => new WheelViewStrategy() },
    };
}
