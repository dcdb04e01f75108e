using Cloudlift.Game.Gui;

namespace Cloudlift.Game.Map.Screen;

/// Keeps the player's hands off map and HUD. One holder at a time: who comes second gets an empty hold.
public sealed class TouchBlocksController(MasterTouchController touchController)
{
    ScreenHold? holder;

    /// The HUD takes no pointer. Windows do.
    public Property<bool> IsBlocked { get; } = new(false);

    public ScreenHold BlockTouches()
    {
        if (holder is { IsHeld: true })
            return new();
        touchController.StopTouchHandling();
        IsBlocked.Value = true;
        return holder = new(_ =>
        {
            IsBlocked.Value = false;
            touchController.StartTouchHandling();
        });
    }
}
