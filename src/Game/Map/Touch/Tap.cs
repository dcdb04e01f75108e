using System.Numerics;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Map.Screen;

namespace Cloudlift.Game.Map.Touch;

/// Where and when a finger came down. Only a short, still touch of one finger is a tap; some people press a mouse button slowly.
readonly record struct Tap(double TouchTime, long Frame, Vector2 StartPosition)
{
    const float ClickTime = 0.4f, DragThreshold = 20;

    /// On a slow computer even the quickest tap takes longer: what came and went within a few pictures was one.
    const int ClickFrames = 3;

    public static Tap Begin(GameTime time, Vector2 position) => new(time.Now, time.Frame, position);

    /// Two fingers pinch: whichever is lifted last, nothing was tapped.
    public Tap With(IReadOnlyList<TouchData> touches) => touches.Count > 1 ? default : this;

    public bool IsStill(IReadOnlyList<TouchData> end, GameTime now) => end is [var touch]
        && (now.Now - TouchTime <= ClickTime || now.Frame - Frame <= ClickFrames)
        && Vector2.Distance(touch.MousePosition, StartPosition) <= DragThreshold;
}
