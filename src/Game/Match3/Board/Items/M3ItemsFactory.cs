using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// The one place where items become entities: for the level document, for what drops in, and for what the board makes itself.
public sealed class M3ItemsFactory
{
    /// Bombs can appear in any level, so their source entities always exist.
    static readonly VisualTags[] MandatoryRegistration =
    [
        VisualTags.Bomb, VisualTags.RocketHorizontal, VisualTags.RocketVertical, VisualTags.Rainbow,
        VisualTags.Boomerang, VisualTags.PlaneMark, VisualTags.PointBomb,
    ];

    readonly Board board;
    readonly World world;
    int rainbowId;

    internal M3ItemsFactory(Board board)
    {
        this.board = board;
        world = board.World;
        foreach (var tag in MandatoryRegistration)
            RegisterGroup(tag);
    }

    /// Whether a level document can ask for an item of this kind.
    public bool CanCreate(VisualTags tag) => board.Kinds.Of(tag).CanStandInLevel;

    /// An item as a level document or an obstacle asks for it: whole, so that planes can choose it.
    /// A layer of 0 means one layer. Null, with an error, for a kind that is no item: callers skip it.
    public Entity CreateItem(VisualTags tag, Cell cell, int layer = 0)
    {
        if (!CanCreate(tag))
        {
            Log.Error($"[M3ItemsFactory] Conversion is not implemented for {tag}");
            return Entity.Null;
        }
        var item = Convert(tag, cell, board.Kinds.Of(tag).StackLevel, layer);
        board.Kinds.SetBehavioursEntity(world, item, tag);
        world.Add(item, new TagDataComponent(tag));
        return item;
    }

    // ---- The same without what planes look for, for things that come and go during play

    /// A colour or a flower.
    public Entity ConvertSimpleItem(VisualTags tag, Cell cell, int hierarchy) => Convert(tag, cell, hierarchy);

    /// The source id names the bomb's hits, 0 for an id of its own when it goes off.
    public Entity ConvertBombItem(VisualTags tag, Cell cell, int hierarchy, int sourceId) => Convert(tag, cell, hierarchy, 0, sourceId);

    public Entity ConvertRainbow(VisualTags tag, Cell cell, int hierarchy) => Convert(tag, cell, hierarchy);
    public Entity ConvertStoneItem(VisualTags tag, Cell cell, int hierarchy, int layer) => Convert(tag, cell, hierarchy, layer);
    public Entity ConvertVaseItem(VisualTags tag, Cell cell, int hierarchy) => Convert(tag, cell, hierarchy);
    public Entity ConvertPointBomb(VisualTags tag, Cell cell, int hierarchy, int sourceId) => Convert(tag, cell, hierarchy, 0, sourceId);
    public Entity ConvertPlaneMark(VisualTags tag, Cell cell, int hierarchy) => Convert(tag, cell, hierarchy);

    /// Anything that has a cell: places, emitters, teleport ends, collectors.
    public Entity CreateCoreTransform(ComponentType type, Cell cell)
    {
        var entity = world.Create(new PositionComponent(cell), new WorldPositionComponent(board.Positions.GetCellCenterPosition(cell, 0)));
        world.Add(entity, type);
        return entity;
    }

    /// Notes that the level holds the kind, and gives its component. The first time, the kind gets its source entity:
    /// whoever wants to make a bomb of a kind copies ItemSource from there.
    public ComponentType RegisterGroup(VisualTags tag)
    {
        var kind = board.Kinds.Of(tag);
        if (board.ItemTypes.AddTypeToGroup(kind.Group!, kind.Type!))
            world.Add(world.Create(new ItemSource(tag)), kind.Type!);
        return kind.Type!;
    }

    internal int NextRainbowId() => ++rainbowId;

    Entity Convert(VisualTags tag, Cell cell, int? hierarchy, int layer = 0, int sourceId = 0)
    {
        var kind = board.Kinds.Of(tag);
        var item = CreateCoreTransform(RegisterGroup(tag), cell);
        if (hierarchy is { } level)
        {
            world.Add<FieldItemComponent>(item);
            world.Add(item, new WorldScaleComponent(1));
            world.Add(item, new ItemHierarchyComponent(level));
        }
        foreach (var trait in kind.Traits)
            world.Add(item, trait);
        if (kind.Layers == DocumentLayer.ToLose)
            world.Add(item, new LayerComponent((layer + 1) * kind.HitsEach));
        AddClass(kind, item, sourceId);
        kind.Finish?.Invoke(board, item, layer);

        var shown = kind.Layers switch { DocumentLayer.ToLose or DocumentLayer.Shown => (layer + 1) * kind.HitsEach, DocumentLayer.Variant => layer, _ => 0 };
        if (kind.Look != null)
            world.Add<SeenItemComponent>(item);
        board.Views.Items.GetItemFromPool(tag, world.Get<WorldPositionComponent>(item).Value, item, shown);
        return item;
    }

    void AddClass(ItemKind kind, Entity item, int sourceId)
    {
        var isBomb = world.Has<BombTypeComponent>(item);
        if (isBomb)
            world.Add(item, new BombTypeComponent(sourceId, kind.Tag));
        else if (kind.IsColour)
            world.Add(item, new SimpleItemComponent((int)kind.Tag));
        else if (kind.Group != ItemTraits.Bomb)
            world.Add(item, kind.Group!);
        if ((isBomb || kind.IsColour) && kind.Statistic > 0)
            world.Add(item, new AnalyticIdComponent(kind.Statistic));
    }
}
