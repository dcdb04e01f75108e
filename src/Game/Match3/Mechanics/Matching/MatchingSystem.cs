/*
 * Turns the cells of ready items into numbered figures, one colour at a time. TakeReadyItems sorts
 * the cells by colour; MatchColour maps the colour's items and grows a group from each cell, which
 * is either stored to wait or goes to MatchGroup, where the shapes that fit are tested and
 * collected. Groups whose waiting has ended follow, and only then are the figures of all colours
 * joined and numbered. The group, the maps of places and the figure lists are shared by these
 * steps and refilled on the way, so the order of calls in Update matters.
 */
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Finds the matches. It looks only at items that something has made ready for it: those that landed, were swapped,
/// teleported, mixed or uncovered. The systems after it choose what happens to the figures.
public sealed class MatchingSystem : BoardSystem
{
    const int SmallestGroup = 3;

    /// <summary>
    /// WaitingGroupsHelper uses it too, to drop items that were taken while their group waited. An
    /// item with a figure number is left out, so it cannot be matched again before that number is
    /// removed.
    /// </summary>
    internal static readonly Match Matchable = Match
        .All<FieldItemComponent, ItemCollectableComponent, ItemMatchingComponent, PositionComponent, AccessibleComponent>()
        .None<CollectHandlerComponent, FigureIndexComponent, IsCollectedByRainbow, RainbowMarkComponent>()
        .None<RainbowMarkBombComponent, MatchingBlockComponent>();

    // By the place of the colour among the level's colours.
    readonly List<Query> itemsByColour = [];
    readonly List<List<Cell>> readyByColour = [];
    readonly List<int> readyColours = [];

    // The items of the colour that is being looked at.
    readonly Dictionary<Cell, Entity> staticPlaces = [];
    readonly HashSet<Cell> movingPlaces = [];
    readonly HashSet<Cell> looked = [];

    readonly FigureList found = new();
    readonly List<ActiveFigure> allFigures = [];

    Query ready = null!, swaps = null!, unnumbered = null!;
    GroupsHelper group = null!;
    WaitingGroupsHelper waitingGroups = null!;
    IndexingFigureHelper indexing = null!;

    protected override void Created()
    {
        RequireMainLoop();
        Require<ItemReadyForMatchingComponent>();
        ready = Find(Match.All<AccessibleComponent, ItemReadyForMatchingComponent, PositionComponent>().None<MatchingBlockComponent>());
        swaps = Find<SwipeToComponent, PositionComponent>();
        unnumbered = Find(Match.All<IsFigureComponent>().None<FigureIndexComponent>());
        group = new GroupsHelper(Board);
        waitingGroups = new WaitingGroupsHelper(Board);
        indexing = new IndexingFigureHelper(World);
    }

    protected internal override void ReadSettings() => group.SearchDistance = (int)Setting(M3Setting.WaitingGroupSearchDistance);

    protected override void Update(float delta)
    {
        found.Clear();
        allFigures.Clear();
        TakeReadyItems();
        foreach (var colour in readyColours)
            MatchColour(colour);
        // TakeExpired refills group and staticPlaces, so this runs after the colours are done. A
        // group may come back with fewer than three cells, or none, if its items were matched or
        // taken meanwhile.
        while (waitingGroups.TakeExpired(group, staticPlaces))
            if (group.Cells.Count >= SmallestGroup)
                MatchGroup();
        indexing.SetFigureIndexes(allFigures);
        // Clears marks that no figure took up, such as those MarkFigure set before it met a cell
        // without an item.
        World.Remove<IsFigureComponent>(unnumbered);
    }

    void TakeReadyItems()
    {
        readyColours.Clear();
        foreach (var cells in readyByColour)
            cells.Clear();
        var colours = Board.ItemTypes.Colours;
        // Both lists grow in step with the level's colours and are not rebuilt, so a colour must
        // keep its place in the list.
        while (readyByColour.Count < colours.Count)
        {
            itemsByColour.Add(World.Query(Matchable.And(colours[readyByColour.Count])));
            readyByColour.Add([]);
        }
        foreach (var item in ready)
        {
            for (var colour = 0; colour < colours.Count; colour++)
                if (World.Has(item, colours[colour]))
                {
                    if (readyByColour[colour].Count == 0)
                        readyColours.Add(colour);
                    readyByColour[colour].Add(World.Get<PositionComponent>(item).Position);
                }
            World.Remove<ItemReadyForMatchingComponent>(item);
        }
    }

    void MatchColour(int colour)
    {
        FindItems(itemsByColour[colour]);
        looked.Clear();
        foreach (var start in readyByColour[colour])
        {
            if (looked.Contains(start))
                continue;
            group.Grow(start, staticPlaces, movingPlaces);
            if (group.Cells.Count < SmallestGroup)
                continue;
            foreach (var cell in group.Cells)
                looked.Add(cell);
            if (group.IsWaiting)
                waitingGroups.AddWaitingGroup(group.Cells, staticPlaces);
            else
                MatchGroup();
        }
    }

    void FindItems(Query items)
    {
        staticPlaces.Clear();
        movingPlaces.Clear();
        foreach (var item in items)
        {
            var cell = World.Get<PositionComponent>(item).Position;
            // A cell may land in both maps when a resting and a moving item share it; Join then
            // keeps it out of the group.
            if (!World.Has<ItemMovingComponent>(item) || !movingPlaces.Add(cell))
                staticPlaces.TryAdd(cell, item);
        }
    }

    void MatchGroup()
    {
        // Inverted limits, so that the first cell sets both: (4, 2) alone gives min = max = (4,
        // 2).
        var (min, max) = (new Cell(int.MaxValue, int.MaxValue), new Cell(int.MinValue, int.MinValue));
        foreach (var cell in group.Cells)
        {
            min = new(Math.Min(min.X, cell.X), Math.Min(min.Y, cell.Y));
            max = new(Math.Max(max.X, cell.X), Math.Max(max.Y, cell.Y));
            if (staticPlaces.TryGetValue(cell, out var item))
                World.Remove<ItemInWaitingGroupComponent>(item);
        }
        var first = found.Count;
        foreach (var figure in Figure.All)
            figure.GetAllFigures(group.Members, min, max, found);
        // CheckSwipe goes first, so a figure that it refuses marks nothing.
        for (var i = first; i < found.Count; i++)
            if (CheckSwipe(found[i]) && MarkFigure(found[i]))
                allFigures.Add(found[i]);
    }

    /// Of a swap only one item may be in the figure, and it must have arrived.
    bool CheckSwipe(ActiveFigure figure)
    {
        // An arrived item counts 1, one still under way 2: one arrived gives 1 and passes, two
        // arrived or one under way give 2 and fail.
        var count = 0;
        foreach (var item in swaps)
            if (figure.HasElement(World.Get<PositionComponent>(item).Position))
                count += World.Get<SwipeToComponent>(item).Phase == SwipePhase.TargetReached ? 1 : 2;
        return count < 2;
    }

    bool MarkFigure(ActiveFigure figure)
    {
        foreach (var cell in figure.Elements)
        {
            // Grow can take its start in even if no matchable item rests there, so a cell of the
            // group may be missing here, and the figure is dropped.
            if (!staticPlaces.TryGetValue(cell, out var item))
                return false;
            World.Add<IsFigureComponent>(item);
        }
        return true;
    }
}
