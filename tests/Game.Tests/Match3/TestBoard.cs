using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Chance;
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Entities;
using Cloudlift.Game.Match3;

namespace Cloudlift.Game.Tests.Match3;

/// A board to play by hand, with the game's own rules and tuning and without a window:
///
///     using var board = new TestBoard("""
///         r g r
///         b r b
///         """);
///     board.Swipe(1, 0, Cell.Up);
///     board.RunToRest();
///     board.Expect(". . . / b g b");
///
/// See <see cref="BoardText"/> for the letters.
public sealed class TestBoard : IDisposable
{
    public const float Frame = 1 / 60f;

    static readonly IReadOnlyList<KeyValuePair<M3Setting, float>> Tuning = TuningFile.Read(Folder.Content());

    /// What has to be over before the board is at rest.
    static readonly Match Busy = Match
        .AnyOf(ComponentType.Of<ItemMovingComponent>(), ComponentType.Of<ItemSimpleMovingComponent>(), ComponentType.Of<SwipeToComponent>(),
            ComponentType.Of<CollectHandlerComponent>(), ComponentType.Of<CollectQueueComponent>(), ComponentType.Of<CollectCooldown>(),
            ComponentType.Of<DestroyOnNextUpdateComponent>(), ComponentType.Of<DestructionComponent>(),
            ComponentType.Of<FieldBlockComponent>(), ComponentType.Of<ItemReadyForMatchingComponent>(),
            ComponentType.Of<SplitCollectComponent>(), ComponentType.Of<FlyPlaneComponent>(), ComponentType.Of<RocketBulletSpawner>(),
            ComponentType.Of<ReshuffleProcessComponent>(), ComponentType.Of<WheelNeedDropComponent>(), ComponentType.Of<ItemInWaitingGroupComponent>());

    readonly LogCapture log = Log.Capture();
    readonly Query busy;

    /// <param name="and">changes the level before it is built: goals, emitters, walls ...</param>
    public TestBoard(string picture, Action<LevelXml>? and = null, int seed = 1) : this(Draw(picture, and), seed) { }

    /// The same from a whole level document.
    public TestBoard(LevelXml level, int seed = 1)
    {
        var random = new RandomHelper();
        random.Restart(seed);
        Board = new Board(Rulebook.All, Tuning, random);
        Board.Views.Items = new HeadlessViews(Board);
        busy = World.Query(Busy);
        IsMixed = false;
        new M3TestAdapter(Board).Load(level);
    }

    public Board Board { get; }
    public World World => Board.World;

    /// Whether the board is mixed when it has no move. Most pictures have none, so tests ask for it.
    public bool IsMixed
    {
        get => World.System<ReshuffleSystem>().Enabled;
        init => World.System<ReshuffleSystem>().Enabled = value;
    }

    /// What the game had to say since the board was made.
    public IReadOnlyList<LogLine> LogLines => log.Lines;

    /// The item that plays on a cell, or the null entity.
    public Entity this[int x, int y]
    {
        get
        {
            foreach (var item in World.Query<FieldItemComponent, PositionComponent>())
                if (World.Get<PositionComponent>(item).Position == new Cell(x, y))
                    return item;
            return Entity.Null;
        }
    }

    /// What the rules have reported about an item.
    public HeadlessView View(Entity item) => HeadlessViews.Of(Board, item);

    public void Step(int frames = 1)
    {
        for (; frames > 0; frames--)
            Board.Update(Frame);
    }

    public void Run(float seconds) => Step((int)MathF.Ceiling(seconds / Frame));

    // ---- The player's hand

    public int MovesLeft => World.Get<GoalAmountComponent>(World.Query<GoalMoveComponent, GoalAmountComponent>().Single).Value;

    /// Drags the item on a cell one cell further.
    public void Swipe(int x, int y, Cell direction)
    {
        World.System<InputProcessSystem>().AddSwipe(new(x, y), direction);
        Step();
    }

    public void Tap(int x, int y)
    {
        World.System<InputProcessSystem>().AddClick(new(x, y));
        Step();
    }

    /// Plays until nothing has moved for a quarter of a second. Fails when that never happens, or when a rule failed on the way.
    public void RunToRest(float atMost = 60)
    {
        var calm = 0;
        for (var frames = 0; calm < 15; frames++)
        {
            if (frames > atMost / Frame)
                Assert.Fail($"After {atMost} s the board is still busy:\n{this}\n{string.Join('\n', busy.ToArray().Select(World.Describe))}");
            Step();
            calm = IsCalm && Board.Flights.Flying.All(flight => flight is GravityBolide) ? calm + 1 : 0;
        }
        Assert.Empty(log.Errors);
    }

    /// What fell about in a room that was left stays ready for matching: nobody looks there any more.
    bool IsCalm => busy.IsEmpty || busy.ToArray().All(item => World.Has<ItemReadyForMatchingComponent>(item) && !World.Has<AccessibleComponent>(item));

    /// Every place of a board at rest either holds one piece, which is seen there, or is marked as empty.
    public void CheckPlaces()
    {
        foreach (var place in World.Query<FieldPlaceComponent, PositionComponent>())
        {
            var cell = World.Get<PositionComponent>(place).Position;
            var items = World.Query<FieldItemComponent, PositionComponent>().ToArray().Where(item => World.Get<PositionComponent>(item).Position == cell).ToArray();
            var parts = items.Count(World.Has<LargeItemPartComponent>);
            // A large obstacle stands on the first of its cells.
            Assert.True((parts > 0 ? parts : items.Length) == (Board.Places.IsPlaceEmpty(place) ? 0 : 1), $"{cell} holds {items.Length}\n{this}");
            foreach (var item in items.Where(item => parts == 0))
                Assert.Equal(Board.Positions.GetCellCenterPosition(cell, 0), View(item).Position);
        }
    }

    /// The board looks like this now.
    public void Expect(string picture) => Assert.Equal(BoardText.Normalize(picture), ToString());

    public override string ToString() => BoardText.Write(Board);

    /// For the constructor: colours of six kinds fall into every column.
    public static void Refill(LevelXml level)
    {
        for (var kind = VisualTags.RedItem; kind <= VisualTags.VioletItem; kind++)
            level.LevelCommonEmitters.Add(new() { ItemType = kind, Amount = 100 });
        foreach (var column in level.LevelTiles.GroupBy(tile => tile.Pos2IntX))
            level.LevelEmitters.Add(new() { PosX = column.Key, PosY = column.Max(tile => tile.Pos2IntY) + 1 });
    }

    static LevelXml Draw(string picture, Action<LevelXml>? and)
    {
        var level = BoardText.ToLevel(picture);
        level.LevelMoves = 30;
        and?.Invoke(level);
        // Out of reach, so that play goes on.
        if (level.LevelGoals.Count == 0)
            level.LevelGoals.Add(new() { ItemType = VisualTags.Cupid, Count = 99 });
        return level;
    }

    public void Dispose()
    {
        Board.Dispose();
        log.Dispose();
    }
}
