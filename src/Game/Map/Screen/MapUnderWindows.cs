using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Routines;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Transactions;

namespace Cloudlift.Game.Map.Screen;

/// While any window is open, the map holds still: its camera stays, nobody touches it, and the HUD makes room.
public sealed class MapUnderWindows : Component
{
    /// Seconds in which the story's next window opens: the HUD doesn't show itself between two of them.
    const float NextWindow = 0.3f;

    [Inject] readonly MasterCameraController masterCameraController = null!;
    [Inject] readonly TouchBlocksController touchBlocks = null!;
    [Inject] readonly GuiVisualBlockController guiVisualBlock = null!;
    [Inject] readonly IActionContainer visualQueue = null!;
    [Inject(Optional = true)] readonly IDialogsController? dialogsController = null;

    ScreenHold? touches, hud;
    Routine? release;

    protected override void Started()
    {
        if (dialogsController is not { } dialogs)
            return;
        dialogs.OnActiveDialogChanged += Follow;
        Follow();
    }

    protected override void Destroyed()
    {
        if (dialogsController is { } dialogs)
            dialogs.OnActiveDialogChanged -= Follow;
    }

    void Follow()
    {
        if (dialogsController!.IsAnyDialogActive == touches is not null)
            return;
        release?.Stop();
        if (touches is null)
        {
            masterCameraController.AddHandler(CameraHandlerType.DialogGui);
            touches = touchBlocks.BlockTouches();
            hud ??= guiVisualBlock.BlockGuiVisual();
            return;
        }
        touches.Dispose();
        touches = null;
        if (visualQueue.HasData)
            release = After(NextWindow, ShowHud);
        else
            ShowHud();
        masterCameraController.RemoveHandler(CameraHandlerType.DialogGui);
    }

    void ShowHud()
    {
        hud?.Dispose();
        hud = null;
    }
}
