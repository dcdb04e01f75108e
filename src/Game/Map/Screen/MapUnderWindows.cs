using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;

namespace Cloudlift.Game.Map.Screen;

/// While any window is open, the map holds still: its camera stays, nobody touches it, and the HUD makes room.
public sealed class MapUnderWindows : Component
{
    [Inject] readonly MasterCameraController masterCameraController = null!;
    [Inject] readonly TouchBlocksController touchBlocks = null!;
    [Inject] readonly GuiVisualBlockController guiVisualBlock = null!;
    [Inject(Optional = true)] readonly IDialogsController? dialogsController = null;

    ScreenHold? touches, hud;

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
        if (dialogsController!.IsAnyDialogActive == hud is not null)
            return;
        if (hud is null)
        {
            masterCameraController.AddHandler(CameraHandlerType.DialogGui);
            (touches, hud) = (touchBlocks.BlockTouches(), guiVisualBlock.BlockGuiVisual());
            return;
        }
        touches!.Dispose();
        hud.Dispose();
        (touches, hud) = (null, null);
        masterCameraController.RemoveHandler(CameraHandlerType.DialogGui);
    }
}
