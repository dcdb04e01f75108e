using Cloudlift.Engine.Scene;

namespace Cloudlift.Game.Map.Ground;

/// The time by which sea, clouds, trees and gulls move. It goes in steps: in between a map on which nothing else happens
/// looks the same, and need not be drawn again.
public static class Ambience
{
    const int StepsASecond = 30;

    public static float Now(GameTime time) => (int)(time.Now * StepsASecond) / (float)StepsASecond;
}
