namespace Cloudlift.Game.Gui;

/// What windows, markers and the HUD ask about the actions that the map plays.
public interface IVisualActionsController
{
    /// The next action's start is told before the end of the one before it.
    event Action? OnVisualActionStart, OnVisualActionFinish;

    /// A whole scene begins, or is over.
    event Action? OnActionContainerChanged;

    bool HasActiveActions { get; }
    bool ActionContainerIsRunning { get; }

    /// No button opens a window meanwhile.
    bool IsBlockTouches { get; }

    /// Nothing new begins until this is disposed of, by all who have asked; what plays goes on.
    IDisposable Pause();

    /// The HUD has a part in what plays now.
    bool NeedsHud { get; }

    /// Quest markers stay away while the present action plays.
    bool BlocksQuestMarkers { get; }
}
