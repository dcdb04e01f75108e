using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Lets items fall into the empty places that they are linked to, one cell at a time.
/// An item that has just arrived goes on as fast as it came.
public sealed class StartFallingSystem : BoardSystem
{
    // From the cell that an item leaves to the place that it falls into.
    readonly Dictionary<Cell, Entity> straight = [], diagonal = [], following = [];
    Query emptyPlaces = null!, swapped = null!, resting = null!, arrived = null!;
    WallInfoSystem walls = null!;
    float startSpeed;

    protected override void Created()
    {
        RequireMainLoop();
        Require<FieldPlaceComponent, PositionComponent, FieldPlaceEmptyComponent>();
        emptyPlaces = Find(Match.All<FieldPlaceComponent, PositionComponent, FieldPlaceEmptyComponent, MappingMoveComponent>()
            .None<FieldBlockComponent, TelePortOutComponent>());
        swapped = Find<SwipeToComponent>();
        var free = Match.All<FieldItemComponent, ItemMovableComponent, PositionComponent>()
            .None<ItemSimpleMovingComponent, ItemMovingComponent, CollectHandlerComponent, SwipeToComponent>()
            .None<ItemBlockMoveComponent, ItemInWaitingGroupComponent>();
        resting = Find(free.None<ItemAfterMoveComponent>());
        arrived = Find(free.And<ItemAfterMoveComponent>());
        walls = World.System<WallInfoSystem>();
    }

    protected internal override void ReadSettings() => startSpeed = Setting(M3Setting.DropDownStartSpeed);

    protected override void Update(float delta)
    {
        straight.Clear();
        diagonal.Clear();
        following.Clear();
        foreach (var place in emptyPlaces)
        {
            var link = World.Get<MappingMoveComponent>(place);
            (link.Type == DirectionType.Straight ? straight : diagonal)[link.Source] = place;
        }
        foreach (var item in swapped)
        {
            var target = World.Get<SwipeToComponent>(item).TargetPosition;
            straight.Remove(target);
            diagonal.Remove(target);
        }

        Start(resting, straight);
        Start(arrived, straight);
        while (Start(arrived, following)) { }
        Start(resting, diagonal);
        Start(arrived, diagonal);
    }

    /// True when an item has begun to fall.
    bool Start(Query items, Dictionary<Cell, Entity> links)
    {
        var any = false;
        if (links.Count > 0)
            foreach (var item in items)
                if (links.Remove(World.Get<PositionComponent>(item).Position, out var place))
                {
                    Start(item, place);
                    any = true;
                }
        return any;
    }

    void Start(Entity item, Entity place)
    {
        var last = World.GetOr(item, new ItemAfterMoveComponent(startSpeed));
        var target = World.Get<PositionComponent>(place).Position;
        ref var cell = ref World.Get<PositionComponent>(item);
        World.Add(item, new ItemSimpleMovingComponent(target, last.Speed, cell.Position));
        World.Add<ItemMovingComponent>(item);
        GoOn(item, target, last.Ahead);

        LetFollow(cell.Position);
        Board.Places.UpdatePlaceInfo(place, isEmpty: false);
        Board.Places.UpdatePlaceInfo(cell.Position, isEmpty: true);
        World.Add(Board.Places[cell.Position], new LastFallenComponent(item));
        cell.Position = target;
    }

    /// Makes up for the rest of the step that ended on the cell between, or every cell would slow the item down.
    void GoOn(Entity item, Cell target, float distance)
    {
        if (distance <= 0)
            return;
        var from = World.Get<WorldPositionComponent>(item).InPlane;
        var way = Board.Positions.GetCellCenterPosition(target) - from;
        MoveTo(item, from + way * Math.Min(distance / way.Length(), 1));
    }

    /// Several items of a column may arrive in one step. They go on together, as they came.
    void LetFollow(Cell left)
    {
        var place = Board.Places[left];
        if (World.Has<TelePortOutComponent>(place) || World.Get<MappingBaseComponent>(place).Up is not { } above)
            return;
        if (World.TryGet<MappingBaseComponent>(Board.Places[above], out var links) && links.Down == left && !walls.WallBlocksLine(above, left - above))
            following[above] = place;
    }
}
