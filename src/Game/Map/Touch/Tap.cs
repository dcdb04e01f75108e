using System.Numerics;
using Cloudlift.Game.Map.Screen;

namespace Cloudlift.Game.Map.Touch;

/// Where and when a finger came down. Only a short, still touch of one finger is a tap.
readonly record struct Tap(double TouchTime, Vector2 StartPosition)
{
    const float ClickTime = 0.2f, DragThreshold = 20;

    public bool IsStill(IReadOnlyList<TouchData> end, double now) =>
        end is [var touch] && now - TouchTime <= ClickTime && Vector2.Distance(touch.MousePosition, StartPosition) <= DragThreshold;
}
