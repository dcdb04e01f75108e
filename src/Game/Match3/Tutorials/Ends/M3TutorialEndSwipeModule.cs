namespace Cloudlift.Game.Match3.Tutorials;

/// A swap of these two, from either side.
sealed class M3TutorialEndSwipeModule(Cell swipeStartPosition, Cell swipeEndPosition) : M3TutorialEndModuleBase
{
    protected override void Swiped(Cell start, Cell direction)
    {
        var end = start + direction;
        if ((start, end) != (swipeStartPosition, swipeEndPosition) && (end, start) != (swipeStartPosition, swipeEndPosition))
        {
            Ignore(start, direction);
            return;
        }
        Suspend();
        LetThrough(new TutorialSwipeComponent(start, end));
    }
}
