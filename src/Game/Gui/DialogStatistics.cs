using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Model;

namespace Cloudlift.Game.Gui;

/// Tells the statistics which windows are open for how long, and what is pressed in them. Talks count their phrases themselves.
sealed class DialogStatistics : Component
{
    [Inject(Optional = true)] readonly IExplorationAnalyticsController? exploration = null;
    [Inject(Optional = true)] readonly ITechAnalyticsController? tech = null;
    [Inject(Optional = true)] readonly CommandTimer? clock = null;

    readonly Dictionary<DialogType, long> openedAt = [];

    long Now => clock?.GetRightTime() ?? 0;

    public void Opened(Dialog dialog)
    {
        openedAt[dialog.DialogType] = Now;
        Report(dialog, "show", 0);
    }

    public void Closed(Dialog dialog) => Report(dialog, "hide", (int)(Now - openedAt.GetValueOrDefault(dialog.DialogType, Now)));

    /// Before anything that the click brings about.
    public void Follow(SceneObject window)
    {
        if (tech is null || window.Get<Dialog>() is { DialogType: DialogType.TalkDialog })
            return;
        foreach (var button in window.CollectBelow<Button>())
        {
            var clicked = button.Clicked;
            button.Clicked = () => tech.TechEvent(new AnalyticsButtonClick(window.Name, button.Object.Name));
            button.Clicked += clicked;
        }
    }

    void Report(Dialog dialog, string action, int milliseconds)
    {
        if (dialog.DialogType != DialogType.TalkDialog)
            exploration?.ExplorationEvent(new AnalyticUIEvent($"{dialog.DialogSource}", 0,
                (int)dialog.DialogType, milliseconds, action, $"{dialog.DialogType}"));
    }
}
