using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;

namespace Cloudlift.Game.Map.Tutorials;

/// Lies over what a lesson has lit, goes with it, and passes a press on.
public sealed class TutorialButton(TutorialTarget target, Action pressed, Action lost) : Component, IClickTarget, ILateUpdated
{
    [Inject] readonly LessonView view = null!;

    bool isOver;

    /// The lesson ends first: what the press opens must not find it in its way.
    void IClickTarget.Clicked(Pointer pointer)
    {
        var isThere = target.IsSeen;
        End(pressed);
        if (isThere)
            target.Press();
    }

    /// Nobody has to wait for what has gone for good; what is only away is told about another time.
    void ILateUpdated.LateUpdate()
    {
        if (!target.IsSeen)
        {
            End(target.IsAlive ? lost : pressed);
            return;
        }
        var (area, spot) = (Area.Of(Object), view.Light.Spot);
        if (area.Offset != spot.Centre || area.Size != spot.Size)
            (area.Offset, area.Size) = (spot.Centre, spot.Size);
    }

    void End(Action how)
    {
        if (isOver)
            return;
        isOver = true;
        how();
    }
}
