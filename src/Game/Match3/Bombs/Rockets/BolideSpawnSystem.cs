using System.Numerics;
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Lets two bolides leave from every fired rocket, one each way. A bolide is two entities: one clears its whole line at once
/// (RocketBolideCollectSystem), the other is seen flying along it (RocketBolideMoveSystem).
public sealed class BolideSpawnSystem : BoardSystem
{
    // Carpet and walls are still to see it pass when it has left the screen.
    const int BeyondScreen = 15;

    Query spawners = null!;
    int bolideIndex;

    protected override void Created()
    {
        RequireMainLoop();
        spawners = Require<RocketBulletSpawner>();
    }

    protected override void Update(float delta)
    {
        foreach (var entity in spawners)
        {
            ref var spawner = ref World.Get<RocketBulletSpawner>(entity);
            if (spawner.Delay >= 0)
            {
                spawner.Delay -= delta;
                continue;
            }
            var (direction, position, _, source) = spawner;
            var cell = Board.Positions.GetTile(position);
            var hasCarpet = World.Has<CarpetComponent>(entity);
            Launch(cell + direction, direction, source, hasCarpet, new(position.X, position.Y));
            Launch(cell - direction, -direction, source, hasCarpet, new(position.X, position.Y));
            World.Destroy(entity);
        }
    }

    /// One bolide that clears its line from the start cell on, to the end of the board.
    /// <param name="from">where it is first seen</param>
    public void Launch(Cell start, Cell direction, int source, bool hasCarpet, Vector2 from)
    {
        var index = bolideIndex++;
        var sweep = BombHelper.CreateBolide(World, ComponentType.Of<RocketBolideComponent>(), from, hasCarpet: false);
        World.Add(sweep, new RocketBolideComponent(index, direction, source));
        World.Add(sweep, new BolideLastPosition(start));

        var visual = BombHelper.CreateBolide(World, ComponentType.Of<RocketBolideVisualComponent>(), from, hasCarpet);
        World.Add(visual, new RocketBolideVisualComponent(index, direction));
        World.Add(visual, new BolideLastPosition(start));
        World.Add(visual, new RocketInfoComponent(FirstOutside(start, direction) + direction * BeyondScreen));
        World.Add<JustStarted>(visual);
    }

    /// The first cell of the line that lies neither on the board nor on the screen.
    Cell FirstOutside(Cell cell, Cell direction)
    {
        var screen = World.Single<ScreenRectInfo>();
        while (Board.Matrix.ContainsPosition(Board.Matrix.MatrixCorrection(cell)) || Holds(screen, Board.Positions.GetCellCenterPosition(cell)))
            cell += direction;
        return cell;
    }

    static bool Holds(in ScreenRectInfo screen, Vector2 point) =>
        point.X >= screen.ScreenToWorldMin.X && point.Y >= screen.ScreenToWorldMin.Y
        && point.X <= screen.ScreenToWorldMax.X && point.Y <= screen.ScreenToWorldMax.Y;
}
