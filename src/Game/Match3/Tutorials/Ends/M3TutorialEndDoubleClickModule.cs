namespace Cloudlift.Game.Match3.Tutorials;

/// A tap on this cell, which sets off what stands there. The second one of a double tap comes too late to matter.
sealed class M3TutorialEndDoubleClickModule(Cell doubleClickPosition) : M3TutorialEndModuleBase
{
    protected override void Tapped(Cell cell)
    {
        if (cell != doubleClickPosition)
            return;
        Suspend();
        LetThrough(new TutorialDoubleClickComponent(cell));
    }

    protected override void Swiped(Cell start, Cell direction) => Ignore(start, direction);
}
