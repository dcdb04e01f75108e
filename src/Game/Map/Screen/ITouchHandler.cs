using System.Numerics;

namespace Cloudlift.Game.Map.Screen;

/// A finger, or the mouse while its button is down. In pixels, y up; the distance since the last frame.
public readonly record struct TouchData(int TouchId, Vector2 MousePosition, Vector2 MoveDistance);

/// Something that touches on the map may be meant for.
public interface ITouchHandler
{
    /// True takes it: nobody behind hears of it.
    bool TouchBegin(IReadOnlyList<TouchData> touches);

    /// Every frame while it lasts.
    void TouchMove(IReadOnlyList<TouchData> touches);
    void TouchEnd(IReadOnlyList<TouchData> touches);
}

/// Who is asked first: the lowest.
public static class TouchHandler
{
    public const int Puzzle = -500, VisualActions = -256, Tutorial = -10, Gui = -3, PopUp = -2, Camera = -1, Navigation = 0, Physics = 1, Exploration = 2;
}
