/*
 * Tries move templates on root items against a snapshot of the board, and marks the first swap
 * that fits or lists them all for a caller. ReadBoard must come first: it fills the arrays of
 * items, colours and swap partners that IsMove and Mark read by cell index. IsMove asks for one
 * colour on the template's cells, a usable target cell and no wall in the way. The snapshot does
 * not follow the board, so Search and FindAll each read it anew.
 */
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Looks for the best swap that lines up a figure.
public sealed class MoveSearchJobSystem : MoveSearchSystem
{
    const int NoColour = -1;

    static readonly Match
        Matching = Match.All<ItemMatchingComponent, FieldItemComponent, PositionComponent, AccessibleComponent>()
            .None<CollectHandlerComponent, HintBlockComponent>(),
        SwipePairs = Match.All<FieldItemComponent, ItemMovableComponent, ItemSwipeableComponent, PositionComponent, AccessibleComponent>()
            .None<CollectHandlerComponent, HintBlockComponent, ControlBlockComponent>(),
        Roots = SwipePairs.And<SimpleItemComponent>();

    // The board at the moment of the search, a cell an entry.
    Entity[] items = [];
    int[] colours = [];
    bool[] canBeSwapped = [];

    Query roots = null!, tutorialRoots = null!, matches = null!, tutorialMatches = null!, swipePairs = null!, emptyPlaces = null!;
    WallInfoSystem walls = null!;

    protected override void Created()
    {
        base.Created();
        roots = Find(Roots);
        tutorialRoots = Find(Roots.And<TutorialHintComponent>());
        matches = Find(Matching);
        tutorialMatches = Find(Matching.And<TutorialHintComponent>());
        swipePairs = Find(SwipePairs);
        // Nothing can be moved into an empty cell under mist.
        emptyPlaces = Find(Match.All<FieldPlaceEmptyComponent, PositionComponent, AccessibleComponent>().None<ControlBlockComponent>());
        walls = World.System<WallInfoSystem>();
    }

    protected override void Search()
    {
        ReadBoard();
        // Templates are the outer loop, so an earlier template beats an earlier root: if root A
        // fits variant 5 and root B variant 2, B is marked.
        for (var variant = 0; variant < MoveTemplates.PriorityOrdered.Count; variant++)
            foreach (var root in IsTutorial ? tutorialRoots : roots)
                if (IsMove(World.Get<PositionComponent>(root).Position, MoveTemplates.PriorityOrdered[variant]))
                {
                    Mark(root, variant % MoveTemplates.RotationsCount);
                    return;
                }
    }

    /// Every swap that the player could make now: the item's cell and the direction.
    public void FindAll(List<(Cell Cell, Cell Direction)> moves)
    {
        moves.Clear();
        ReadBoard();
        // In a tutorial ReadBoard colours only the marked items, so the other roots fail in
        // IsMove.
        foreach (var root in roots)
        {
            var cell = World.Get<PositionComponent>(root).Position;
            // Several templates can describe one swap; it is listed once for this cell, and again
            // from the other item's cell if that lines up a figure too.
            foreach (var variant in MoveTemplates.PriorityOrdered)
                if (!moves.Contains((cell, variant.Direction)) && IsMove(cell, variant))
                    moves.Add((cell, variant.Direction));
        }
    }

    // ---- The board

    void ReadBoard()
    {
        var size = Board.Matrix.XLength * Board.Matrix.YLength;
        if (items.Length != size)
            (items, colours, canBeSwapped) = (new Entity[size], new int[size], new bool[size]);
        // The items array is not cleared: an entry may be left from an earlier search, but it is
        // read only where IsMove has found a colour, and both are written together.
        Array.Fill(colours, NoColour);
        Array.Clear(canBeSwapped);
        foreach (var item in IsTutorial ? tutorialMatches : matches)
        {
            var at = IndexOf(World.Get<PositionComponent>(item).Position);
            if (at < 0)
                continue;
            items[at] = item;
            colours[at] = ColourOf(item);
        }
        // Partners are not narrowed to the tutorial, so a marked item may be swapped with an
        // ordinary one or into an empty place.
        MarkAsPartners(swipePairs);
        MarkAsPartners(emptyPlaces);
    }

    void MarkAsPartners(Query query)
    {
        foreach (var entity in query)
            if (IndexOf(World.Get<PositionComponent>(entity).Position) is >= 0 and var at)
                canBeSwapped[at] = true;
    }

    int ColourOf(Entity item)
    {
        var known = Board.ItemTypes.Colours;
        for (var colour = 0; colour < known.Count; colour++)
            if (World.Has(item, known[colour]))
                return colour;
        return NoColour;
    }

    /// -1 outside the board.
    int IndexOf(Cell cell)
    {
        var corrected = Board.Matrix.MatrixCorrection(cell);
        // On a board 9 wide, (2, 3) gives 3 * 9 + 2 = 29. A template laid on a root near the edge
        // can reach outside, hence the tests for -1.
        return Board.Matrix.ContainsPosition(corrected) ? corrected.Y * Board.Matrix.XLength + corrected.X : -1;
    }

    // ---- The moves

    bool IsMove(Cell root, MoveVariant variant)
    {
        var colour = ColourAt(root);
        if (colour == NoColour)
            return false;
        for (var i = 1; i < variant.Cells.Length; i++)
            if (ColourAt(root + variant.Cells[i]) != colour)
                return false;
        return IndexOf(root + variant.Direction) is >= 0 and var target && canBeSwapped[target] && !walls.WallBlocksLine(root, variant.Direction);
    }

    int ColourAt(Cell cell) => IndexOf(cell) is >= 0 and var at ? colours[at] : NoColour;

    /// Everything that the swap lines up, in however many figures.
    void Mark(Entity root, int rotation)
    {
        var cell = World.Get<PositionComponent>(root).Position;
        // Variants with the same remainder are tried, also those before the first hit. If
        // RotationsCount were 4, variant 6 gives rotation 2, and the loop visits 2, 6, 10 and so
        // on.
        for (var i = rotation; i < MoveTemplates.PriorityOrdered.Count; i += MoveTemplates.RotationsCount)
        {
            var variant = MoveTemplates.PriorityOrdered[i];
            if (!IsMove(cell, variant))
                continue;
            Hint(root, variant.Direction);
            // IsMove has just matched the colour of these cells, so their index is not -1 and the
            // entry in items is from this search.
            for (var part = 1; part < variant.Cells.Length; part++)
                Hint(items[IndexOf(cell + variant.Cells[part])]);
        }
    }
}
