using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// A colour bomb that is being collected takes a colour at random, but none that the player still has to collect:
/// those are worth a move.
/// <param name="handled">which colour bombs</param>
public abstract class RainbowMarkBaseSystem(Match handled) : BoardSystem
{
    readonly List<ComponentType> targets = [];
    Query starts = null!, bombs = null!, available = null!, markable = null!, goals = null!;

    protected override void Created()
    {
        RequireMainLoop();
        bombs = Require(handled.And<CollectQueueComponent, RainbowBombComponent, PositionComponent>());
        starts = Find<RainbowAnimationStartComponent>();
        goals = Find<MissionGoalActive>();
        available = Find(Match.All<AccessibleComponent, ItemMatchingComponent, FieldItemComponent>()
            .None<CollectHandlerComponent, SwipeToComponent, RainbowMarkComponent>().None<RainbowMarkBombComponent, RainbowBlockComponent>());
        markable = Find(Match.All<AccessibleComponent, FieldItemComponent, ItemMatchingComponent, PositionComponent>()
            .None<CollectHandlerComponent, SwipeToComponent, IsCollectedByRainbow>()
            .None<RainbowMarkComponent, AfterSpawnDelayComponent, RainbowBlockComponent>());
    }

    protected override void Update(float delta)
    {
        targets.Clear();
        var colours = Board.ItemTypes.Colours;
        for (var i = 0; i < colours.Count; i++)
            if (Holds(available, colours[i]) && !Holds(goals, colours[i]))
                targets.Add(colours[i]);

        foreach (var bomb in bombs)
        {
            Board.Views[bomb].ReturnToPool();
            var id = World.Get<RainbowBombComponent>(bomb).Id;
            if (targets.Count > 0 && targets[Board.Random.Next(targets.Count)] is var colour
                && MarkColouredItems(colour, new RainbowMarkComponent(id, World.Has<CarpetComponent>(bomb))))
                Start(World.Get<PositionComponent>(bomb).Position, Board.Kinds.GetTagByType(colour), id);
            else
                NothingMarked(id);
            AfterUpdate.Remove<RainbowBombComponent>(bomb);
        }
    }

    /// There is no colour to take, and the bomb just disappears.
    protected virtual void NothingMarked(int id) { }

    /// What belongs to every target besides its mark.
    protected virtual void Marked(Entity item) { }

    bool Holds(Query entities, ComponentType colour)
    {
        foreach (var entity in entities)
            if (World.Has(entity, colour))
                return true;
        return false;
    }

    bool MarkColouredItems(ComponentType colour, in RainbowMarkComponent mark)
    {
        var any = false;
        foreach (var item in markable)
            if (World.Has(item, colour))
            {
                World.Add(item, mark);
                Marked(item);
                any = true;
            }
        return any;
    }

    /// A combo has made its record before it knew the colour. Other bombs that go off in one frame share a beam.
    void Start(Cell cell, VisualTags colour, int id)
    {
        var start = StartOf(id);
        foreach (var other in starts)
            if (start.IsNull && !World.Get<RainbowAnimationStartComponent>(other).IsWaiting)
                start = other;
        if (start.IsNull)
            World.Create(new RainbowAnimationStartComponent(Board.Positions.GetCellCenterPosition(cell, 0),
                IsCombo: false, colour, id) { Held = (cell, cell) });
        else
            World.Get<RainbowAnimationStartComponent>(start).TargetTag = colour;
    }

    protected Entity StartOf(int id)
    {
        foreach (var start in starts)
            if (World.Get<RainbowAnimationStartComponent>(start).Id == id)
                return start;
        return Entity.Null;
    }
}
