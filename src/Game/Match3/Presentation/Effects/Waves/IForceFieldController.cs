using System.Numerics;

namespace Cloudlift.Game.Match3;

/// Cells on springs: what pushes them decides how they go, and they come home by themselves.
public interface IForceFieldController
{
    /// Pushes everything around the centre away from it.
    void AddExplosion(Cell cell, int range, float power, float delay);
    void AddForce(Cell cell, Vector2 force);
    void AddImpulse(Cell cell, Vector2 impulse);

    /// How far the cell is from its place.
    Vector2 GetDisplacement(Cell cell);
}
