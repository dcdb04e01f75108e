using Cloudlift.Engine.Entities;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Match3;

namespace Cloudlift.Gallery.Pages;

/// All states of an obstacle on one board. Everything is hit again and again until it is gone: `gallery --film DIR ObstacleMist`.
/// The picture shows the first hit.
abstract class ObstaclePage(string level, params VisualTags[] kinds) : LevelPage(level)
{
    const float FirstHit = 0.7f;

    public override float SecondsToPicture => FirstHit + 0.22f;

    protected override Component Player() => new Striker(kinds);

    sealed class Striker(VisualTags[] kinds) : Component, IUpdated
    {
        [Inject] readonly Board board = null!;
        Query obstacles = null!;
        float left = FirstHit;

        protected override void Created() => obstacles = board.World.Query(Match.All<PositionComponent, AccessibleComponent, SeenItemComponent>()
            .Any([.. kinds.Select(kind => ItemKinds.Of(kind).Type!)]).None<CollectHandlerComponent, DelayedDamageBlockComponent>());

        public void Update()
        {
            left -= Time.Delta;
            if (left > 0)
                return;
            left = 1.2f;
            foreach (var obstacle in obstacles)
                board.World.Add(obstacle, board.CollectDelays.WithShortDelay);
        }
    }
}

sealed class ObstacleCovers() : ObstaclePage("covers", VisualTags.Ice, VisualTags.Rope, VisualTags.Sand);
sealed class ObstacleWalls() : ObstaclePage("walls", VisualTags.WallHorizontal, VisualTags.WallVertical);
sealed class ObstacleMist() : ObstaclePage("mist", VisualTags.Mist);
sealed class ObstacleFoam() : ObstaclePage("foam", VisualTags.Foam);
sealed class ObstacleFrescos() : ObstaclePage("frescos", VisualTags.FrescoBlocker);
