using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Makes a stack of the items that share a cell, such as a colour under ice: only the top one stays on the field.
/// The others are hidden, and each is linked to the one above it, so that it can come back.
public sealed class ItemsInitSystem : BoardSystem
{
    Query markQuery = null!, items = null!;
    int itemsGroupCount;

    protected override void Created()
    {
        RequireInit();
        Board.InitFlags.AddToCollection<ItemHierarchyInitedComponent>();
        markQuery = Require(Match.All<PresetInitFinished>().None<ItemHierarchyInitedComponent>());
        items = Find<ItemHierarchyComponent, PositionComponent, FieldItemComponent>();
    }

    protected override void Update(float delta)
    {
        foreach (var stack in items.ToArray().GroupBy(item => World.Get<PositionComponent>(item).Position))
            if (stack.Count() > 1)
                MakeStack([.. stack.OrderBy(Level)]);
        World.Add<ItemHierarchyInitedComponent>(markQuery.First);
    }

    /// The lowest one may be the top of a stack already, which then goes on below it.
    public void MakeStack(ReadOnlySpan<Entity> fromBelow)
    {
        var group = new ItemHierarchyGroupComponent(++itemsGroupCount);
        var top = Level(fromBelow[^1]);
        var lower = Entity.Null;
        foreach (var item in fromBelow)
        {
            World.Add(item, group);
            if (!lower.IsNull || !World.Has<LowLevelItemComponent>(item))
                World.Add(item, new LowLevelItemComponent(lower));
            if (!lower.IsNull)
                Board.Views[item].InitUnderLayer(Board.Views[lower]);
            if (Level(item) < top)
            {
                Board.Views[item].HideVisual();
                World.Remove<FieldItemComponent>(item);
            }
            lower = item;
        }
    }

    int Level(Entity item) => World.Get<ItemHierarchyComponent>(item).Value;
}
