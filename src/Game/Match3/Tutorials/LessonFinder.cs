using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3.Tutorials;

/// Finds on a resting board what a lesson is about. The first two cells are those to swap, or the first is the one to tap.
sealed class LessonFinder(Board board)
{
    static readonly Match Bombs = Match.All<FieldItemComponent, BombTypeComponent, AccessibleComponent, PositionComponent>()
        .None<CollectHandlerComponent, ControlBlockComponent, SwipeToComponent, ItemMovingComponent>();

    readonly Query moves = board.World.Query<HasMoveComponent, PositionComponent>();
    readonly Query tappable = board.World.Query(Bombs.And<ItemDoubleClickableComponent>());
    readonly Query swipeable = board.World.Query(Bombs.And<ItemSwipeableComponent, ItemMovableComponent>());
    readonly Query rooms = board.World.Query<ActiveFrameComponent>();
    readonly Query places = board.World.Query<FieldPlaceComponent, AccessibleComponent, PositionComponent>();

    /// None while it isn't there, and no cells when it stands beside the board.
    public IReadOnlyList<Cell>? Find(LessonPlace place) => place switch
    {
        LessonPlace.Move => FindMove(),
        LessonPlace.Bomb => tappable.IsEmpty ? null : [CellOf(tappable.First)],
        LessonPlace.TwoBombs => FindTwoBombs(),
        LessonPlace.NextRoom => !rooms.IsEmpty && board.World.Get<ActiveFrameComponent>(rooms.First).Id > 0 ? [.. places.ToArray().Select(CellOf)] : null,
        _ => [],
    };

    /// A tap sets off what stands there.
    public bool IsBomb(Cell cell)
    {
        foreach (var bomb in tappable)
            if (CellOf(bomb) == cell)
                return true;
        return false;
    }

    List<Cell>? FindMove()
    {
        List<Cell>? cells = null;
        foreach (var item in moves)
        {
            var (cell, direction) = (CellOf(item), board.World.Get<HasMoveComponent>(item).SwipeDirection);
            cells ??= [];
            if (direction == Cell.Zero)
                cells.Add(cell);
            else
                cells.InsertRange(0, [cell, cell + direction]);
        }
        // A bomb to tap is a move as well, but nothing to swap.
        return cells is { Count: > 2 } ? cells : null;
    }

    List<Cell>? FindTwoBombs()
    {
        if (swipeable.Count < 2)
            return null;
        var walls = board.World.System<WallInfoSystem>();
        foreach (var one in swipeable)
            foreach (var other in swipeable)
                if (CellOf(other) - CellOf(one) is var way && (way == Cell.Right || way == Cell.Up) && !walls.WallBlocksLine(CellOf(one), way))
                    return [CellOf(one), CellOf(other)];
        return null;
    }

    Cell CellOf(Entity item) => board.World.Get<PositionComponent>(item).Position;
}
