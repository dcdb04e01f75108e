using System.Numerics;
using Cloudlift.Engine.Animation;

namespace Cloudlift.Game.Match3;

/// Pushes what stands on the cells, and lets it swing back. Delays are in seconds.
public interface ICurveFieldController
{
    void AddExplosion(Cell centre, Curve curve, int range, float weight, float delay);
    void AddExplosion(Cell centre, ForceExplosionAsset explosion);
    void AddCurve(Cell cell, Vector2 direction, Curve curve, float weight, float delay);

    /// How far the cell is pushed in this frame.
    Vector2 Evaluate(Cell cell);
}
