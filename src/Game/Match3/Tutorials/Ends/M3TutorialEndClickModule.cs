namespace Cloudlift.Game.Match3.Tutorials;

/// Anything ends it. A swap is a move besides.
class M3TutorialEndClickModule : M3TutorialEndModuleBase
{
    protected sealed override void Tapped(Cell cell) => FinishAtOnce();
    protected sealed override void Swiped(Cell start, Cell direction) => GiveWay(start, direction);
}
