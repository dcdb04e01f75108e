using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// What the layer that a level document gives an item means.
public enum DocumentLayer
{
    None,
    /// Hits to take: 0 is one.
    ToLose,
    /// The same, but only for the picture.
    Shown,
    /// Which picture.
    Variant,
}

/// The sheet of a kind: all that is known about it before any level is loaded. It stands in the kind's own folder,
/// and the tables of the board are filled from it. What a sheet doesn't say is as usual.
public class ItemKind(VisualTags tag, ComponentType? type = null)
{
    public VisualTags Tag => tag;

    /// The component that marks an entity as this kind; null for kinds that are no entity of their own.
    public ComponentType? Type => type;

    // ---- On the board

    /// The class of kinds it belongs to; null when the factory does not make it.
    public ComponentType? Group { get; init; }

    /// Its level in a cell's stack, see <see cref="FieldHierarchy"/>; null for what is not the cell's item.
    public int? StackLevel { get; init; }

    public DocumentLayer Layers { get; init; }

    /// Hits for each layer of the document.
    public int HitsEach { get; init; } = 1;

    /// The most layers of the document that can be shown, 0 for any number.
    public int MostLayers { get => field > 0 ? field : Look?.Layers.Length ?? 0; init; }

    /// What may be done with it, and what hurts it.
    public ComponentType[] Traits { get; init; } = [];

    /// Adds what single items have beyond that, such as a value. Called with the document's layer.
    public Action<Board, Entity, int>? Finish { get; init; }

    /// Never in a level document.
    public bool IsMadeByBoardOnly { get; init; }

    public bool CanStandInLevel => Group != null && !IsMadeByBoardOnly;

    /// Covers 2 x 2 cells, from its lower left one on.
    public bool IsLarge { get; init; }

    /// Emitters drop it only as a limit of the level asks for it.
    public bool DropsByLimit { get; init; }

    // ---- As a goal

    /// The picture of the goal; a kind without one is no goal.
    public string? Icon { get; init; }
    public string IconPicture => $"board/{Icon}";

    /// What flies to the goal.
    public string FlyingPicture { get => field ?? IconPicture; init; }

    /// How planes choose it.
    public ComponentType[] PlaneTarget { get; init; } = [ComponentType.Of<LayersItemsPlaneTargetComponent>()];

    /// The number under which it is counted for the statistics, 0 for none.
    public int Statistic { get; init; }

    // ---- In a level

    /// How many a level can yield.
    internal Func<LevelXml, VisualTags, int> Supply { get; init; } = LevelSupply.Standing;

    /// Puts on the board what the level document lists for this kind alone. What stands among the field's items is there already.
    internal Action<Board, LevelXml>? Load { get; init; }

    // ---- Seen and heard

    /// Null for what is never seen. A kind that nobody has drawn yet shows its name.
    public ItemLook? Look
    {
        get => look;
        init => look = value is null ? null : value with { Tag = tag };
    }
    readonly ItemLook? look = type is null ? null : new ItemLook(tag.ToString()) { Tag = tag };

    /// What is seen when it is hit; null for a kind whose hits are neither shown nor heard.
    public EffectLook[]? Hits
    {
        get => hits;
        init => hits = value?.Select((hit, variant) => hit with { Id = new(type!, variant) }).ToArray();
    }
    readonly EffectLook[]? hits;

    /// Which of the hits is shown, by the layers that are left.
    public Func<int, int> HitVariant { get; init; } = static _ => 0;

    /// Heard with each hit.
    public M3SoundEvent Sound { get; init; } = M3SoundEvent.None;

    public bool IsColour => Group == ItemTraits.Colour;
}

/// <typeparam name="TComponent">marks an entity as this kind</typeparam>
public sealed class ItemKind<TComponent>(VisualTags tag) : ItemKind(tag, ComponentType.Of<TComponent>());
