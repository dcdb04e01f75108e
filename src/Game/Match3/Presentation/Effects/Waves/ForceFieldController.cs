using System.Numerics;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Game.Match3;

/// The springs: each moving cell is driven home by how far it is, how long it has been away, and how fast that changes.
public sealed class ForceFieldController : Component, IForceFieldController, IInstaller, IUpdated
{
    sealed class ForceFieldCell
    {
        public Vector2 Force, Velocity, Point, PreviousError, AccumulatedError;
        public double Timestamp;
        public bool Active;

        public float ActivityMetric => Math.Max(Point.LengthSquared(), Math.Max(Force.LengthSquared(), Velocity.LengthSquared()));
    }

    const float ExplosionFactor = 10, PullbackFactor = 10, CumulativeFactor = 2, DeltaFactor = 7;

    /// Below it a cell is at rest.
    const float ActivityThreshold = 0.01f;

    readonly Dictionary<Cell, ForceFieldCell> cells = [];
    readonly List<ForceFieldCell> active = [];
    float untilStep = GameTime.FixedStep;

    public void Install(Container container) => container.Bind<IForceFieldController>(this);

    public void AddExplosion(Cell cell, int range, float power, float delay)
    {
        if (delay > 0)
            After(delay, () => CreateExplosion(cell, range, power));
        else
            CreateExplosion(cell, range, power);
    }

    public void AddForce(Cell cell, Vector2 force) => Activate(cell).Force += force;
    public void AddImpulse(Cell cell, Vector2 impulse) => Activate(cell).Velocity += impulse;

    public Vector2 GetDisplacement(Cell cell)
    {
        if (!cells.TryGetValue(cell, out var moved) || !moved.Active)
            return default;
        var time = (float)(Time.Now - moved.Timestamp);
        return moved.Point + time * moved.Velocity + time * time / 2 * moved.Force;
    }

    /// In steps of the same length, whatever a frame takes.
    public void Update()
    {
        for (untilStep -= active.Count > 0 ? Time.Delta : 0; untilStep <= 0; untilStep += GameTime.FixedStep)
            Step();
    }

    void Step()
    {
        for (var i = active.Count - 1; i >= 0; i--)
        {
            var cell = active[i];
            Regulate(cell);
            Move(cell);
            if (cell.ActivityMetric >= ActivityThreshold)
                continue;
            active[i] = active[^1];
            active.RemoveAt(active.Count - 1);
            cell.Active = false;
            cell.Force = cell.Velocity = cell.Point = default;
        }
    }

    /// On the two axes through the centre the push is twice as strong, and it doesn't reach the outermost cells to the left and right.
    void CreateExplosion(Cell centre, int range, float power)
    {
        for (var x = 0; x < range; x++)
            for (var y = 0; x * x + y * y <= range * range; y++)
                if (x + y > 0)
                    foreach (var offset in (ReadOnlySpan<Cell>)[new(x, y), new(x, -y), new(-x, -y), new(-x, y)])
                    {
                        var way = new Vector2(offset.X, offset.Y);
                        AddImpulse(centre + offset, Vector2.Normalize(way) * (ExplosionFactor * power / way.Length()));
                    }
    }

    ForceFieldCell Activate(Cell cell)
    {
        if (!cells.TryGetValue(cell, out var found))
            cells[cell] = found = new();
        if (!found.Active)
        {
            (found.Active, found.Timestamp) = (true, Time.Now);
            active.Add(found);
        }
        return found;
    }

    static void Regulate(ForceFieldCell cell)
    {
        const float step = GameTime.FixedStep;
        var error = cell.Point;
        var pull = CumulativeFactor * (cell.AccumulatedError + step * error) + PullbackFactor * error + DeltaFactor / step * (error - cell.PreviousError);
        // Nothing pulls along an axis on which the cell is at home.
        cell.Force -= new Vector2(error.X == 0 ? 0 : pull.X, error.Y == 0 ? 0 : pull.Y);
        cell.PreviousError = error;
        cell.AccumulatedError += step * error;
    }

    void Move(ForceFieldCell cell)
    {
        const float step = GameTime.FixedStep;
        cell.Timestamp = Time.Now;
        cell.Point += step * cell.Velocity + step * step / 2 * cell.Force;
        cell.Velocity += step * cell.Force;
        cell.Force = default;
    }
}
