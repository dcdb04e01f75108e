using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Routines;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Map.Screen;
using Cloudlift.Game.Transactions;

namespace Cloudlift.Game.Map.Timelines;

/// Knows whether a scene plays, and keeps the HUD away until the last one is over.
public sealed class MapTimelineDispatcher : Component, ITimelineDispatcher
{
    [Inject] readonly GuiVisualBlockController guiVisualBlock = null!;
    [Inject] readonly LetterBoxController letterBox = null!;
    [Inject] readonly IActionContainer queue = null!;
    [Inject] readonly IVisualActionsController visualActions = null!;

    ScreenHold? hud;
    int playing;

    public event Action<bool>? OnChanged;

    public bool IsPlaying => playing > 0;

    public void TimelineStart()
    {
        if (playing++ > 0)
            return;
        hud = guiVisualBlock.BlockGuiVisual();
        OnChanged?.Invoke(true);
    }

    public void TimelineFinished()
    {
        if (End())
            hud?.Dispose();
    }

    public void TimelinePassGuiControl()
    {
        if (End())
            hud?.PassControl();
        Run(ComeBack());
    }

    bool End()
    {
        if (playing == 0 || --playing > 0)
            return false;
        OnChanged?.Invoke(false);
        return true;
    }

    /// What the story had to show may have left HUD and bars as they were.
    IEnumerator<Wait> ComeBack()
    {
        yield return Wait.While(() => visualActions.HasActiveActions || queue.HasData);
        guiVisualBlock.UpdateStatus();
        letterBox.Show().Dispose();
    }
}
