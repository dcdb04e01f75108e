using System.Numerics;
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Flies the visible bolides, at the pace at which their lines are cleared, and says where they are.
public sealed class RocketBolideMoveSystem : BoardSystem
{
    readonly Dictionary<int, BolideInfo> bolidePositions = [];
    float speed;
    Query bolides = null!;

    protected override void Created()
    {
        RequireMainLoop();
        bolides = Require(Match.All<WorldPositionComponent, RocketBolideVisualComponent, RocketInfoComponent>().None<DestructionComponent>());
    }

    protected internal override void ReadSettings() => speed = Setting(M3Setting.RocketBolideMoveSpeed);

    protected override void Update(float delta)
    {
        bolidePositions.Clear();
        foreach (var entity in bolides)
        {
            var (index, direction) = World.Get<RocketBolideVisualComponent>(entity);
            var position = World.Get<WorldPositionComponent>(entity).Value;
            // A fast one may fly past its last cell.
            var left = World.Get<RocketInfoComponent>(entity).DestroyPosition - Board.Positions.GetTile(position);
            if (left.X * direction.X + left.Y * direction.Y <= 0)
                World.Add<DestroyOnNextUpdateComponent>(entity);
            position += new Vector3(direction.X, direction.Y, 0) * (speed * delta);
            World.Get<WorldPositionComponent>(entity).Value = position;
            bolidePositions[index] = new BolideInfo(index, position, Angle(direction));
        }
        Board.Views.Trails.RunBolideTrailAnimation(bolidePositions, ComponentType.Of<RocketComponent>());
    }

    /// From upwards, counter-clockwise.
    static float Angle(Cell direction) => MathF.Atan2(-direction.X, direction.Y);
}
