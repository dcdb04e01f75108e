using Cloudlift.Engine.Routines;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;

namespace Cloudlift.Game.Map.Screen;

/// Whether the HUD is there. It stays away as long as anybody holds it.
public sealed class GuiVisualBlockController : Component
{
    int holders;
    Routine? reset;

    /// Slid in, rather than out.
    public Property<bool> IsVisible { get; } = new(true);

    /// Its buttons answer.
    public Property<bool> IsInteractable { get; } = new(true);

    /// What rewards fly to lies over the windows.
    public Property<bool> IsOnTop { get; } = new(false);

    /// A quest's picture is on its way to the panel.
    public Property<bool> IsQuestFlying { get; } = new(false);

    public ScreenHold BlockGuiVisual()
    {
        holders++;
        IsVisible.Value = IsInteractable.Value = false;
        return new(isPassedOn =>
        {
            holders--;
            if (!isPassedOn)
                UpdateStatus();
        });
    }

    /// Back, if nobody holds it any more: also after the last one has passed it on.
    public void UpdateStatus()
    {
        if (holders == 0)
            IsVisible.Value = IsInteractable.Value = true;
    }

    /// Seen above the windows, but not to be touched.
    public void ShowGuiOnTop()
    {
        reset?.Stop();
        if (!IsInteractable.Value)
            IsVisible.Value = IsOnTop.Value = true;
    }

    /// As its holders want it.
    public void ResetGui()
    {
        reset?.Stop();
        IsOnTop.Value = false;
        IsVisible.Value = IsInteractable.Value = holders == 0;
    }

    public void ResetGuiDelayed(float seconds)
    {
        reset?.Stop();
        reset = After(seconds, ResetGui);
    }
}
