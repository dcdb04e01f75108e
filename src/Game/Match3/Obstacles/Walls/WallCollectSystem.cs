using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// The walls around one that goes are joined anew.
public sealed class WallCollectSystem : ObstacleBaseCollectSystem<WallComponent>
{
    protected override void OnCollected(Entity obstacle) => Board.Views.Walls.RemoveWall(World.Get<WallComponent>(obstacle));
}
