using System.Numerics;

namespace Cloudlift.Game.Map.Field;

public static class CorrectionZHelper
{
    /// The same place at its depth: further up lies further back, and further right only breaks ties.
    public static Vector3 GetZCorrection(Vector2 foot) => new(foot, 0.01f * foot.Y + 0.0001f * foot.X);
}
