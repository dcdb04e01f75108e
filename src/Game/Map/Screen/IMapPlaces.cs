using System.Numerics;

namespace Cloudlift.Game.Map.Screen;

/// Where those are to whom the camera may be sent.
public interface IMapPlaces
{
    /// None when there is no such object any more.
    Vector2? GetObjectPosition(int mapObjectId);

    Vector2 PlayerPosition { get; }
}
