using Cloudlift.Engine.Chance;
using Cloudlift.Engine.Diagnostics;

namespace Cloudlift.Game.Match3.Levels;

/// Gives every RandomColorItem of a level document its colour, so that nothing matches before the
/// player has moved, and so that each frame of the level offers at least one move where it can.
///
/// A placeholder with a layer belongs to that group: all of a group get the same colour.
public sealed class RandomColorGenerator
{
    /// With few colours a draw can end in a cell that no colour suits; another draw mostly does not.
    const int Attempts = 50;

    // Cells that get one colour so that the item at (0, 0), swapped with its upper neighbour, lines up three.
    readonly Cell[][] simpleMoves =
    [
        [new(0, 0), new(0, 2), new(0, 3)],
        [new(0, 0), new(-1, 1), new(-2, 1)],
        [new(0, 0), new(1, 1), new(2, 1)],
        [new(0, 0), new(-1, 1), new(1, 1)],
    ];
    readonly Cell[] move = new Cell[3];

    readonly RandomHelper random;
    readonly WeighedRandom colours;
    readonly List<Spot> placeholders = [];
    readonly Dictionary<Cell, Spot> field = [];
    readonly List<List<Spot>> frames = [];
    readonly HashSet<(Cell, Cell)> walls = [];
    KindSet unfit;

    public RandomColorGenerator(LevelXml level, RandomHelper random)
    {
        this.random = random;
        colours = new WeighedRandom(random);
        foreach (var row in level.LevelCommonEmitters)
            if (row.Amount > 0)
                colours.Add(row.ItemType, row.Amount);

        foreach (var tile in level.LevelTiles)
            field[new Cell(tile.Pos2IntX, tile.Pos2IntY)] = Spot.Empty;
        foreach (var item in level.LevelFieldItems)
            AddItem(item);
        foreach (var item in level.LevelFieldItems)
            Cover(new(item.PosX, item.PosY), item.ItemType);
        foreach (var box in level.GiftBoxes)
            Cover(new(box.PosX, box.PosY), VisualTags.GiftBox);
        foreach (var wall in level.LevelWalls)
            AddWall(wall);
        AddFrames(level);
    }

    /// Writes the colours into the document.
    public void GenerateField()
    {
        for (var attempt = 1; !TryGenerate() && attempt < Attempts; attempt++) { }
        foreach (var placeholder in placeholders)
        {
            if (placeholder.Colour == VisualTags.None)
                Log.Error($"Invalid random color config at {placeholder.Cell} - auto matching is inevitable.");
            placeholder.Item.ItemType = placeholder.Colour;
        }
    }

    /// False when a cell is left without a colour.
    bool TryGenerate()
    {
        colours.Shuffle();
        foreach (var placeholder in placeholders)
            placeholder.Colour = GroupColour(placeholder.Item);
        InsertSimpleMoves();
        return FillTheRest();
    }

    // ---- What the document says

    void AddItem(FieldComponentScheme item)
    {
        var isPlaceholder = item.ItemType == VisualTags.RandomColorItem;
        if (!isPlaceholder && item.ItemType is < VisualTags.None or > VisualTags.VioletItem)
            return;
        var spot = new Spot(item, new Cell(item.PosX, item.PosY));
        if (isPlaceholder)
            placeholders.Add(spot);
        if (field.ContainsKey(spot.Cell))
            field[spot.Cell] = spot;
    }

    /// Chains and ice hold a colour, which still matches. Everything else hides it.
    void Cover(Cell cell, VisualTags kind)
    {
        var spot = At(cell);
        if (spot == Spot.Empty || kind is VisualTags.RandomColorItem or <= VisualTags.VioletItem)
            return;
        spot.Swipeable = false;
        spot.Matchable &= ItemSheets.Kinds.Of(kind).Traits.Contains(ItemTraits.Matching);
    }

    void AddWall(WallInfoScheme wall)
    {
        var cell = new Cell(wall.PosIntX, wall.PosIntY);
        var behind = cell + (wall.IsVertical ? Cell.Left : Cell.Down);
        walls.Add((cell, behind));
        walls.Add((behind, cell));
    }

    void AddFrames(LevelXml level)
    {
        var free = placeholders.Where(spot => IsFree(spot) && field.GetValueOrDefault(spot.Cell) == spot).ToList();
        // The last frame of the list takes its cells first, where frames overlap.
        foreach (var frame in Enumerable.Reverse(level.FrameScheme.Frames))
        {
            bool Inside(Spot spot) => level.FrameScheme.Holds(frame, spot.Cell);
            frames.Add(free.FindAll(Inside));
            free.RemoveAll(Inside);
        }
        if (frames.Count == 0)
            frames.Add(free);
    }

    bool IsFree(Spot spot) => spot.Item.ItemType == VisualTags.RandomColorItem && !IsGroup(spot.Item);

    // A group beyond the colours of the level has none to share.
    bool IsGroup(FieldComponentScheme item) => item.Layer >= 1 && item.Layer <= colours.Count;

    VisualTags GroupColour(FieldComponentScheme item) => IsGroup(item) ? colours.Value(item.Layer - 1) : VisualTags.None;

    // ---- One move in each frame

    void InsertSimpleMoves()
    {
        random.Shuffle(simpleMoves);
        foreach (var frame in frames)
        {
            random.Shuffle(frame);
            foreach (var spot in frame)
                if (TryInsertSimpleMove(spot))
                    break;
        }
    }

    bool TryInsertSimpleMove(Spot spot)
    {
        foreach (var template in simpleMoves)
        {
            template.CopyTo(move, 0);
            var direction = Cell.Up;
            for (var turn = 0; turn < 4; turn++)
            {
                if (TryInsertSimpleMove(spot, spot.Cell + direction))
                    return true;
                direction = Clockwise(direction);
                for (var i = 0; i < move.Length; i++)
                    move[i] = Clockwise(move[i]);
            }
        }
        return false;
    }

    bool TryInsertSimpleMove(Spot spot, Cell target)
    {
        if (!spot.Swipeable || !At(target).Swipeable || walls.Contains((spot.Cell, target)))
            return false;
        foreach (var step in move)
            if (At(spot.Cell + step) is var part && !(IsReplaceable(part) && part.Matchable))
                return false;

        unfit = default;
        unfit.Add(At(target).Colour);
        foreach (var step in move)
            ExcludeMatches(spot.Cell + step);
        ExcludeMatchesWithPair(spot.Cell + move[1], spot.Cell + move[2]);

        var colour = colours.Generate(unfit);
        if (colour == VisualTags.None)
            return false;
        foreach (var step in move)
            At(spot.Cell + step).Colour = colour;
        return true;
    }

    bool IsReplaceable(Spot spot) => spot != Spot.Empty && IsFree(spot);

    /// The two partners of a move may already stand side by side: then their neighbours must differ from them.
    void ExcludeMatchesWithPair(Cell a, Cell b)
    {
        var along = b - a;
        if (Cell.Distance(a, b) != 1)
            return;
        unfit.Add(ColourAt(b + along));
        var across = Clockwise(along);
        if (ColourAt(a + across) == ColourAt(b + across))
            unfit.Add(ColourAt(a + across));
        if (ColourAt(a - across) == ColourAt(b - across))
            unfit.Add(ColourAt(a - across));
    }

    // ---- The rest

    bool FillTheRest()
    {
        var fits = true;
        foreach (var spot in placeholders)
            if (spot.Colour == VisualTags.None)
            {
                unfit = default;
                ExcludeMatches(spot.Cell);
                spot.Colour = colours.Generate(unfit);
                fits &= spot.Colour != VisualTags.None;
            }
        return fits;
    }

    /// Every colour that would complete a line of three or a square at the cell.
    void ExcludeMatches(Cell cell)
    {
        var direction = Cell.Up;
        for (var turn = 0; turn < 4; turn++)
        {
            var colour = ColourAt(cell + direction);
            var side = Clockwise(direction);
            if (colour == ColourAt(cell - direction) || colour == ColourAt(cell + direction * 2)
                || (colour == ColourAt(cell + side) && colour == ColourAt(cell + direction + side)))
                unfit.Add(colour);
            direction = side;
        }
    }

    Spot At(Cell cell) => field.GetValueOrDefault(cell, Spot.Empty);
    VisualTags ColourAt(Cell cell) => At(cell).Colour;

    static Cell Clockwise(Cell step) => new(step.Y, -step.X);

    /// What stands on a cell, as far as colours go.
    sealed class Spot(FieldComponentScheme item, Cell cell)
    {
        public static readonly Spot Empty = new(new FieldComponentScheme(), default) { Swipeable = false, Matchable = false };

        public readonly FieldComponentScheme Item = item;
        public readonly Cell Cell = cell;

        /// None until it is decided.
        public VisualTags Colour = item.ItemType == VisualTags.RandomColorItem ? VisualTags.None : item.ItemType;
        public bool Swipeable = true, Matchable = true;
    }
}
