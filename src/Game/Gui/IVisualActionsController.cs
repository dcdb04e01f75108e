namespace Cloudlift.Game.Gui;

/// What windows and markers ask about the actions that the map plays.
public interface IVisualActionsController
{
    /// No button opens a window meanwhile.
    bool IsBlockTouches { get; }

    /// Quest markers stay away while the present action plays.
    bool BlocksQuestMarkers { get; }
}
