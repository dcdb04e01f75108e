namespace Cloudlift.Game.Match3.Tutorials;

/// A tap that sets off a bomb: the one that is lit, or any other. The second one of a double tap comes too late to matter.
sealed class M3TutorialEndDoubleClickModule : M3TutorialEndModuleBase
{
    protected override void Tapped(Cell cell)
    {
        if (!Dispatcher.Finder.IsBomb(cell))
            return;
        Suspend();
        LetThrough(new TutorialDoubleClickComponent(cell));
    }

    protected override void Swiped(Cell start, Cell direction) => Ignore(start, direction);
}
