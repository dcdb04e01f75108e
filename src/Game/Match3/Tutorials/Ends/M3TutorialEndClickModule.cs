namespace Cloudlift.Game.Match3.Tutorials;

/// Anything ends it. The board gets it as well: a swap is a move, and so is a tap on a bomb.
class M3TutorialEndClickModule : M3TutorialEndModuleBase
{
    protected sealed override void Tapped(Cell cell) => GiveWay(cell, Cell.Zero);
    protected sealed override void Swiped(Cell start, Cell direction) => GiveWay(start, direction);
}
