namespace Cloudlift.Game.Gui;

/// Whether a written scene plays on the map. What opens by itself waits until it is over.
public interface ITimelineDispatcher
{
    event Action<bool>? OnChanged;

    bool IsPlaying { get; }

    /// The HUD is away from now on.
    void TimelineStart();

    /// The HUD comes back, if nobody else keeps it away.
    void TimelineFinished();

    /// It stays away until whatever comes next decides. The scene still counts as playing.
    void TimelinePassGuiControl();
}
