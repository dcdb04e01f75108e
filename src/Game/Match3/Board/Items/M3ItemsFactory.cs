using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Entities;
using static Cloudlift.Engine.Entities.ComponentType;

namespace Cloudlift.Game.Match3;

/// The one place where items become entities: for the level document, for what drops in, and for what the board makes itself.
public sealed class M3ItemsFactory
{
    /// What the document's layer value means for a kind: nothing, layers to lose (0 is one layer),
    /// the same but only for the view, or a variant of the picture.
    enum Layer { None, ToLose, Shown, Variant }

    /// How an item of a kind is put together.
    /// <param name="Hierarchy">its level in a cell's stack; null for what is not the cell's item</param>
    sealed record Recipe(int? Hierarchy, Layer Layer, params ComponentType[] Tags);

    static readonly ComponentType
        Collectable = Of<ItemCollectableComponent>(),
        Matching = Of<ItemMatchingComponent>(),
        Movable = Of<ItemMovableComponent>(),
        Swipeable = Of<ItemSwipeableComponent>(),
        Tappable = Of<ItemDoubleClickableComponent>(),
        FliesToGoal = Of<GoalFlyComponent>(),
        Obstacle = Of<ObstacleItemComponent>(),
        Effect = Of<EffectItemComponent>(),
        TopEffect = Of<FieldTopEffectComponent>(),
        StopsCarpet = Of<CarpetBlockerComponent>(),
        OutOfCarpet = Of<CarpetBlockComponent>(),
        HurtByMatches = Of<MatchingAreaReact>(),
        HurtByRainbow = Of<RainbowTargetAreaReact>(),
        HurtByAll = Of<SimpleAreaReact>();

    static readonly Recipe
        Colour = new(FieldHierarchy.SimpleItem, Layer.None, Movable, Collectable, Swipeable, Matching, FliesToGoal),
        Bomb = new(FieldHierarchy.FieldItem, Layer.None, Movable, Collectable, Swipeable, Tappable),
        // Its parts take the hits, and look after the block tags themselves.
        Generator = new(FieldHierarchy.SimpleItem, Layer.Shown, Obstacle,
            Of<DelayedDamageBlockComponent>(), Of<RainbowReactionBlockComponent>(), Of<RestoreBlockComponent>());

    static readonly Dictionary<VisualTags, Recipe> Recipes = new()
    {
        [VisualTags.RedItem] = Colour,
        [VisualTags.GreenItem] = Colour,
        [VisualTags.BlueItem] = Colour,
        [VisualTags.YellowItem] = Colour,
        [VisualTags.CyanItem] = Colour,
        [VisualTags.VioletItem] = Colour,
        [VisualTags.FlowerChip] = Colour,

        [VisualTags.Bomb] = Bomb,
        [VisualTags.RocketVertical] = Bomb,
        [VisualTags.RocketHorizontal] = Bomb,
        [VisualTags.Boomerang] = Bomb,
        [VisualTags.Rainbow] = Bomb,

        [VisualTags.Pearl] = new(FieldHierarchy.FieldItem, Layer.Variant, Collectable, Of<ComplexItemComponent>(), Of<AutoCollectComponent>(), FliesToGoal),
        [VisualTags.Vase] = new(FieldHierarchy.FieldItem, Layer.None, Movable, Of<ComplexItemComponent>(), Swipeable, FliesToGoal),

        [VisualTags.Box] = new(FieldHierarchy.Box, Layer.ToLose, Collectable, StopsCarpet, Obstacle, HurtByMatches, HurtByRainbow),
        [VisualTags.Stone] = new(FieldHierarchy.Cookie, Layer.ToLose, Movable, Collectable, Swipeable, StopsCarpet, Obstacle, HurtByMatches, HurtByRainbow),
        [VisualTags.GiftBox] = new(FieldHierarchy.Box, Layer.ToLose, Collectable, StopsCarpet, Obstacle, HurtByMatches, HurtByRainbow),
        [VisualTags.Cupid] = new(FieldHierarchy.SimpleItem, Layer.ToLose, Collectable, StopsCarpet, Obstacle),
        [VisualTags.FlowerBed] = new(FieldHierarchy.SimpleItem, Layer.ToLose, Collectable, StopsCarpet, OutOfCarpet, Obstacle, HurtByMatches, HurtByRainbow),
        [VisualTags.Lyre] = new(FieldHierarchy.SimpleItem, Layer.None, Collectable, Obstacle, HurtByMatches, HurtByRainbow, StopsCarpet, OutOfCarpet),
        [VisualTags.Foam] = new(FieldHierarchy.SimpleItem, Layer.None, Collectable, Obstacle, TopEffect, StopsCarpet),
        [VisualTags.Bush] = new(FieldHierarchy.Ice, Layer.ToLose, Obstacle),
        [VisualTags.Wheel] = Generator,
        [VisualTags.Tray] = Generator,

        [VisualTags.Rope] = new(FieldHierarchy.Chain, Layer.ToLose, Collectable, Matching, Effect),
        [VisualTags.Ice] = new(FieldHierarchy.Ice, Layer.ToLose, Matching, Collectable, Effect, Movable),
        [VisualTags.Sand] = new(FieldHierarchy.Sand, Layer.ToLose, Collectable, Effect, StopsCarpet, HurtByMatches, HurtByRainbow, HurtByAll),

        [VisualTags.Mist] = new(null, Layer.ToLose, Collectable, TopEffect, StopsCarpet),
        [VisualTags.Fresco] = new(null, Layer.Variant, Of<FieldLowLevelItemComponent>(), Collectable),
        [VisualTags.FrescoBlocker] = new(null, Layer.ToLose, Of<FieldMidLevelItemComponent>(), Collectable, Of<MidLevelDirectSimple>()),
    };

    /// Made by the board only, never by a level document.
    static readonly Recipe
        PointBomb = new(FieldHierarchy.SimpleItem, Layer.None, Collectable, Of<AccessibleComponent>()),
        PlaneMark = new(FieldHierarchy.SimpleItem, Layer.None);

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
    public static bool CanCreate(VisualTags tag) => Recipes.ContainsKey(tag);

    /// An item as a level document or an obstacle asks for it: whole, so that planes can choose it.
    /// A layer of 0 means one layer. Null, with an error, for a kind that is no item: callers skip it.
    public Entity CreateItem(VisualTags tag, Cell cell, int layer = 0)
    {
        if (!Recipes.TryGetValue(tag, out var recipe))
        {
            Log.Error($"[M3ItemsFactory] Conversion is not implemented for {tag}");
            return Entity.Null;
        }
        var item = Convert(tag, recipe, cell, recipe.Hierarchy, layer);
        TagsToTypeHelper.SetBehavioursEntity(world, item, tag);
        world.Add(item, new TagDataComponent(tag));
        return item;
    }

    // ---- The same without what planes look for, for things that come and go during play

    /// A colour or a flower.
    public Entity ConvertSimpleItem(VisualTags tag, Cell cell, int hierarchy) => Convert(tag, Recipes[tag], cell, hierarchy);

    /// The source id names the bomb's hits, 0 for an id of its own when it goes off.
    public Entity ConvertBombItem(VisualTags tag, Cell cell, int hierarchy, int sourceId) => Convert(tag, Recipes[tag], cell, hierarchy, 0, sourceId);

    public Entity ConvertRainbow(VisualTags tag, Cell cell, int hierarchy) => Convert(tag, Recipes[tag], cell, hierarchy);
    public Entity ConvertStoneItem(VisualTags tag, Cell cell, int hierarchy, int layer) => Convert(tag, Recipes[tag], cell, hierarchy, layer);
    public Entity ConvertVaseItem(VisualTags tag, Cell cell, int hierarchy) => Convert(tag, Recipes[tag], cell, hierarchy);
    public Entity ConvertPointBomb(VisualTags tag, Cell cell, int hierarchy, int sourceId) => Convert(tag, PointBomb, cell, hierarchy, 0, sourceId);
    public Entity ConvertPlaneMark(VisualTags tag, Cell cell, int hierarchy) => Convert(tag, PlaneMark, cell, hierarchy);

    /// Something laid on a place, such as carpet. It has no view here.
    public Entity ConvertFieldEffect(VisualTags tag, Cell cell)
    {
        if (TagsToTypeHelper.GetTypeByTag(tag) is not { } type)
            return Entity.Null;
        var effect = CreateCoreTransform(type, cell);
        world.Add<FieldEffectComponent>(effect);
        return effect;
    }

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
        var kind = ItemKinds.Of(tag);
        if (board.ItemTypes.AddTypeToGroup(kind.Group!, kind.Type!))
            world.Add(world.Create(new ItemSource(tag)), kind.Type!);
        return kind.Type!;
    }

    Entity Convert(VisualTags tag, Recipe recipe, Cell cell, int? hierarchy, int layer = 0, int sourceId = 0)
    {
        var type = RegisterGroup(tag);
        var item = CreateCoreTransform(type, cell);
        if (hierarchy is { } level)
        {
            world.Add<FieldItemComponent>(item);
            world.Add(item, new WorldScaleComponent(1));
            world.Add(item, new ItemHierarchyComponent(level));
        }
        foreach (var component in recipe.Tags)
            world.Add(item, component);
        if (recipe.Layer == Layer.ToLose)
            world.Add(item, new LayerComponent(layer + 1));
        if (recipe == Colour)
            world.Add(item, new SimpleItemComponent((int)tag));
        if (recipe == Bomb || recipe == PointBomb)
            world.Add(item, new BombTypeComponent(sourceId, tag));
        if (recipe == Colour || recipe == Bomb)
            world.Add(item, new AnalyticIdComponent(M3AnalyticsId.GetAnalyticId(type)));
        AddValues(tag, item, layer);

        var shown = recipe.Layer switch { Layer.ToLose or Layer.Shown => layer + 1, Layer.Variant => layer, _ => 0 };
        if (recipe != PointBomb)
            world.Add<SeenItemComponent>(item);
        board.Views.Items.GetItemFromPool(tag, world.Get<WorldPositionComponent>(item).Value, item, shown);
        return item;
    }

    /// What single kinds have beyond their recipe.
    void AddValues(VisualTags tag, Entity item, int layer)
    {
        switch (tag)
        {
            case VisualTags.RocketVertical or VisualTags.RocketHorizontal:
                world.Add(item, new RocketComponent(tag == VisualTags.RocketVertical));
                break;
            case VisualTags.Rainbow:
                world.Add(item, new RainbowBombComponent(++rainbowId));
                break;
            case VisualTags.Wheel:
                // The document's layers are its vases; each vase has three layers of its own.
                world.Add(item, new WheelLifeComponent(layer + 1));
                world.Add(item, new LayerComponent(3));
                break;
            case VisualTags.Rope or VisualTags.Ice when layer >= 1:
                world.Add<CarpetBlockerComponent>(item);
                break;
        }
    }
}
