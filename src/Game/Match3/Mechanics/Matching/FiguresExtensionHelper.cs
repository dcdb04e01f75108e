namespace Cloudlift.Game.Match3;

/// Joins figures that overlap: the more important one survives and takes over what no other figure needs.
/// So a line of six leaves one colour bomb, and a block of two by three one plane.
sealed class FiguresExtensionHelper
{
    // How many figures of the list hold a cell.
    readonly Dictionary<Cell, int> covered = [];
    readonly HashSet<Cell> own = [];

    /// The order of the list decides between equals.
    public void ExtendFigures(List<ActiveFigure> figures)
    {
        if (figures.Count < 2)
            return;
        covered.Clear();
        foreach (var figure in figures)
            foreach (var cell in figure.Elements)
                covered[cell] = covered.GetValueOrDefault(cell) + 1;

        for (var i = 0; i < figures.Count; i++)
        {
            var survivor = figures[i];
            own.Clear();
            foreach (var cell in survivor.Elements)
                own.Add(cell);
            for (var j = 0; j < figures.Count; j++)
                if (figures[j] is var other && other != survivor && other.Priority >= survivor.Priority && Overlaps(other))
                {
                    figures.RemoveAt(j--);
                    AbsorbFigureElements(survivor, other);
                }
        }
    }

    bool Overlaps(ActiveFigure other)
    {
        foreach (var cell in other.Elements)
            if (own.Contains(cell))
                return true;
        return false;
    }

    void AbsorbFigureElements(ActiveFigure survivor, ActiveFigure absorbed)
    {
        foreach (var cell in absorbed.Elements)
            if (--covered[cell] == 0)
            {
                covered[cell] = 1;
                own.Add(cell);
                survivor.Elements.Add(cell);
            }
    }
}
