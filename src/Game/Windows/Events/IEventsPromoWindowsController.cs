namespace Cloudlift.Game.Windows;

/// Decides when events may tell about themselves on the map.
public interface IEventsPromoWindowsController
{
    /// Something is being shown or done there that a window would interrupt.
    bool IsSomethingShown { get; }

    /// Locks are counted: nothing opens by itself until each of them was taken back.
    void SetLocked(bool isLocked);
}
