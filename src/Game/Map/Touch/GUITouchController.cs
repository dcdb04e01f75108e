using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Map.Screen;

namespace Cloudlift.Game.Map.Touch;

/// What is touched on the HUD is not meant for the map.
public sealed class GUITouchController : Component, ITouchHandler
{
    [Inject] readonly MasterTouchController touchController = null!;
    [Inject] readonly PopUpCanvasController popUps = null!;

    protected override void Started() => touchController.AddHandler(this, TouchHandler.Gui);

    bool ITouchHandler.TouchBegin(IReadOnlyList<TouchData> touches) =>
        touches is [var touch] && UserInterface.Of(Stage).IsPointerOver
            && !popUps.IsOverPopUp(touch.MousePosition) && !MapSign.IsAt(Stage, touch.MousePosition);

    void ITouchHandler.TouchMove(IReadOnlyList<TouchData> touches) { }
    void ITouchHandler.TouchEnd(IReadOnlyList<TouchData> touches) { }
}

/// Keeps what lies behind a sign on the map from being touched. The camera has heard of the touch before.
public sealed class SignTouchController : Component, ITouchHandler
{
    [Inject] readonly MasterTouchController touchController = null!;

    protected override void Started() => touchController.AddHandler(this, TouchHandler.Navigation);

    bool ITouchHandler.TouchBegin(IReadOnlyList<TouchData> touches) => touches is [var touch] && MapSign.IsAt(Stage, touch.MousePosition);

    void ITouchHandler.TouchMove(IReadOnlyList<TouchData> touches) { }
    void ITouchHandler.TouchEnd(IReadOnlyList<TouchData> touches) { }
}

/// Keeps what lies behind an open pop-up from being touched; those that a touch misses close.
public sealed class PopUpTouchController : Component, ITouchHandler
{
    [Inject] readonly MasterTouchController touchController = null!;
    [Inject] readonly PopUpCanvasController popUps = null!;

    protected override void Started() => touchController.AddHandler(this, TouchHandler.PopUp);

    bool ITouchHandler.TouchBegin(IReadOnlyList<TouchData> touches) => touches is [var touch] && popUps.CheckForPopUps(touch.MousePosition);

    void ITouchHandler.TouchMove(IReadOnlyList<TouchData> touches) { }
    void ITouchHandler.TouchEnd(IReadOnlyList<TouchData> touches) { }
}
