using Cloudlift.Engine.Entities;
using Cloudlift.Game.Match3;

namespace Cloudlift.Autoplay;

/// Tells how much a swap does for the goals: by what its match takes, what it hits from beside, and what falls after it.
sealed class MoveWorth
{
    /// Three of a colour are a match.
    const int Line = 3;

    /// An area bomb reaches so many steps.
    const int BombReach = 3;

    public static readonly Cell[] Steps = [Cell.Up, Cell.Right, Cell.Down, Cell.Left];

    readonly Board board;
    readonly World world;
    readonly Query goals, colours, reacting, parts, places;
    readonly Dictionary<ComponentType, Query> wanted = [];

    // The board as it is now. A cell is worth something when a match takes what lies there, or when one lies beside it.
    readonly Dictionary<Cell, int> colourAt = [], taken = [], beside = [];
    readonly Dictionary<(Cell, int Colour), int> besideColour = [];
    readonly HashSet<Cell> hitFromBeside = [], bare = [], match = [], neighbours = [];

    public MoveWorth(Board board)
    {
        (this.board, world) = (board, board.World);
        goals = world.Query(Goals.Open);
        colours = world.Query(Match.All<FieldItemComponent, ItemMatchingComponent, SimpleItemComponent, PositionComponent, AccessibleComponent>());
        reacting = world.Query(Match.All<PositionComponent>().Any<MatchingAreaReact, FieldTopEffectComponent>());
        parts = world.Query<LargeItemPartComponent, PositionComponent>();
        places = world.Query<FieldPlaceComponent, PositionComponent>();
    }

    /// Once before the moves of a turn are compared.
    public void Look()
    {
        colourAt.Clear();
        taken.Clear();
        beside.Clear();
        besideColour.Clear();
        hitFromBeside.Clear();
        bare.Clear();
        foreach (var item in colours)
            colourAt[CellOf(item)] = world.Get<SimpleItemComponent>(item).TagInt;
        foreach (var item in reacting)
            hitFromBeside.Add(CellOf(item));
        foreach (var goal in goals)
            LookFor(Goals.KindOf(board, world.Get<MissionGoalComponent>(goal)));
    }

    void LookFor(ComponentType kind)
    {
        if (kind == ComponentType.Of<CarpetComponent>())
        {
            foreach (var place in places)
                if (!world.Has<CarpetComponent>(place))
                    bare.Add(CellOf(place));
            return;
        }
        foreach (var item in Wanted(kind))
            if (!world.Has<LargeItemPartComponent>(item))
                Want(CellOf(item));
        if (kind == ComponentType.Of<DonutItemComponent>())
            WantTheWayOfVases();
        if (kind == ComponentType.Of<FlowerChipItemComponent>())
            foreach (var bed in Wanted(ComponentType.Of<FlowerBedItemComponent>()))
                Add(beside, CellOf(bed));
        foreach (var part in parts)
        {
            var (item, cell) = (world.Get<LargeItemPartComponent>(part).Item, CellOf(part));
            if (!world.Has(item, kind) && !(kind == ComponentType.Of<DonutItemComponent>() && world.Has<WheelCoreComponent>(item)))
                continue;
            if (world.TryGet<DoubleItemCoreComponent>(item, out var berries))
                WantBerries(cell, berries.Colours);
            else
                Add(beside, cell);
        }
    }

    void WantBerries(Cell tray, int colours)
    {
        for (var bit = 1; bit <= colours; bit <<= 1)
            if ((colours & bit) != 0)
                besideColour[(tray, (int)TrayHelper.GetTag(bit))] = 1;
    }

    /// What lies under sand or mist is reached from beside; all else by a match that takes it.
    void Want(Cell cell) => Add(hitFromBeside.Contains(cell) ? beside : taken, cell);

    void WantTheWayOfVases()
    {
        foreach (var vase in Wanted(ComponentType.Of<DonutItemComponent>()))
            foreach (var place in places)
                if (CellOf(vase) is var from && CellOf(place) is var cell && cell.X == from.X && cell.Y < from.Y)
                    Want(cell);
    }

    /// What lies on the board for a goal. Of a fresco, that is the earth over it.
    Query Wanted(ComponentType kind)
    {
        if (!wanted.TryGetValue(kind, out var query))
            wanted[kind] = query = world.Query(Match.All<PositionComponent>().And(kind == ComponentType.Of<FrescoItemComponent>() ? ComponentType.Of<FrescoBlockerItemComponent>() : kind));
        return query;
    }

    public int Of(Cell cell, Cell direction)
    {
        var target = cell + direction;
        return OfMatch(cell, target) + OfMatch(target, cell);
    }

    /// Of the figure that the piece at `from` lines up at `to`.
    int OfMatch(Cell from, Cell to)
    {
        if (!colourAt.TryGetValue(from, out var colour))
            return 0;
        match.Clear();
        AddLine(from, to, colour, Cell.Left, Cell.Right);
        AddLine(from, to, colour, Cell.Down, Cell.Up);
        AddSquares(from, to, colour);
        if (match.Count == 0)
            return 0;
        match.Add(to);
        var (worth, spreads) = (0, false);
        neighbours.Clear();
        foreach (var place in match)
        {
            worth += taken.GetValueOrDefault(place == to ? from : place);
            spreads |= bare.Count > 0 && !bare.Contains(place);
            foreach (var step in Steps)
                neighbours.Add(place + step);
        }
        foreach (var place in neighbours)
            worth += beside.GetValueOrDefault(place) + besideColour.GetValueOrDefault((place, colour));
        return spreads ? worth + match.Count(bare.Contains) : worth;
    }

    void AddLine(Cell from, Cell to, int colour, Cell back, Cell forth)
    {
        var (start, end) = (to, to);
        while (HasColour(start + back, colour, from))
            start += back;
        while (HasColour(end + forth, colour, from))
            end += forth;
        if (Cell.Distance(start, end) + 1 < Line)
            return;
        for (var cell = start; cell != end + forth; cell += forth)
            match.Add(cell);
    }

    void AddSquares(Cell from, Cell to, int colour)
    {
        for (var turn = 0; turn < Steps.Length; turn++)
            if (Steps[turn] is var side && Steps[(turn + 1) % Steps.Length] is var next
                && HasColour(to + side, colour, from) && HasColour(to + next, colour, from) && HasColour(to + side + next, colour, from))
                match.UnionWith([to + side, to + next, to + side + next]);
    }

    /// Once the piece at `left` has gone.
    bool HasColour(Cell cell, int colour, Cell left) => cell != left && colourAt.TryGetValue(cell, out var there) && there == colour;

    /// Of swapping a colour bomb with the piece there: all of its colour go, and hit what lies beside them.
    public int OfColourAt(Cell cell)
    {
        if (!colourAt.TryGetValue(cell, out var colour))
            return 0;
        var worth = 0;
        foreach (var (place, there) in colourAt)
        {
            if (there != colour)
                continue;
            worth += taken.GetValueOrDefault(place);
            foreach (var step in Steps)
                worth += beside.GetValueOrDefault(place + step) + besideColour.GetValueOrDefault((place + step, colour));
        }
        return worth;
    }

    /// Of setting off a bomb where it lies. Planes look for the goals by themselves; a colour bomb that isn't swapped takes a colour that nobody needs.
    public int OfBomb(Entity bomb)
    {
        var cell = CellOf(bomb);
        var (isRow, isColumn, isArea) = (world.Has<HRocketComponent>(bomb), world.Has<VRocketComponent>(bomb), world.Has<Bomb5ItemComponent>(bomb));
        var worth = 0;
        foreach (var map in (ReadOnlySpan<Dictionary<Cell, int>>)[taken, beside])
            foreach (var (place, value) in map)
                if (isRow && place.Y == cell.Y || isColumn && place.X == cell.X || isArea && Cell.Distance(place, cell) <= BombReach)
                    worth += value;
        return worth;
    }

    static void Add(Dictionary<Cell, int> worth, Cell cell) => worth[cell] = worth.GetValueOrDefault(cell) + 1;

    Cell CellOf(Entity item) => world.Get<PositionComponent>(item).Position;
}
