using Cloudlift.Engine.Entities;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Match3;

namespace Cloudlift.Gallery.Pages;

/// All states of an obstacle on one board. Everything is hit again and again until it is gone: `Designer page --film DIR ObstacleMist`.
/// The picture shows the first hit, or a later one.
abstract class ObstaclePage(string level, params VisualTags[] kinds) : LevelPage(level)
{
    const float FirstHit = 0.7f, Pause = 1.2f;

    public override float SecondsToPicture => FirstHit + (HitToSee - 1) * Pause + 0.22f;

    protected virtual int HitToSee => 1;

    protected override Component Player() => new Striker(kinds);

    sealed class Striker(VisualTags[] kinds) : Component, IUpdated
    {
        [Inject] readonly Board board = null!;
        Query obstacles = null!;
        float left = FirstHit;

        protected override void Created() => obstacles = board.World.Query(Match.All<PositionComponent, AccessibleComponent, SeenItemComponent>()
            .Any([.. kinds.Select(kind => ItemSheets.Kinds.Of(kind).Type!)]).None<CollectHandlerComponent>());

        public void Update()
        {
            left -= Time.Delta;
            if (left > 0)
                return;
            left = Pause;
            foreach (var obstacle in obstacles)
                // Large ones are hit on one of their cells.
                if (board.World.TryGet<ChildrenComponent>(obstacle, out var parts))
                    Strike(parts.Value[0]);
                else if (!board.World.Has<DelayedDamageBlockComponent>(obstacle))
                    Strike(obstacle);
        }

        void Strike(Entity target)
        {
            var splitDamage = board.World.System<SplitDamageDisposeSystem>();
            if (board.World.Has<SplitCollectTargetComponent>(target))
                splitDamage.CreateDamage(board.World.Get<PositionComponent>(target).Position, 0, SplitDamageType.Default, VisualTags.None, splitDamage.IncrementSourceId());
            else
                board.World.Add(target, board.CollectDelays.WithShortDelay);
        }
    }
}

sealed class ObstacleCovers() : ObstaclePage("covers", VisualTags.Ice, VisualTags.Rope, VisualTags.Sand);
sealed class ObstacleWalls() : ObstaclePage("walls", VisualTags.WallHorizontal, VisualTags.WallVertical);
sealed class ObstacleMist() : ObstaclePage("mist", VisualTags.Mist);
sealed class ObstacleFoam() : ObstaclePage("foam", VisualTags.Foam);
sealed class ObstacleGiftBoxes() : ObstaclePage("gift-boxes", VisualTags.GiftBox);
sealed class ObstacleFlowerBeds() : ObstaclePage("flower-beds", VisualTags.FlowerBed);
sealed class ObstacleBushes() : ObstaclePage("bushes", VisualTags.Bush);
sealed class ObstacleWheels() : ObstaclePage("wheels", VisualTags.Wheel)
{
    // Then the vases fly.
    protected override int HitToSee => 3;
}

sealed class ObstacleTrays() : ObstaclePage("trays", VisualTags.Tray);
sealed class ObstacleFrescos() : ObstaclePage("frescos", VisualTags.FrescoBlocker);
sealed class ObstacleLyres() : ObstaclePage("lyres", VisualTags.Lyre);

/// A bomb spreads it, as far as it gets.
sealed class ObstacleCarpets() : BombPage(VisualTags.Bomb, level: "carpets") { public override float SecondsToPicture => 1.2f; }
sealed class ObstacleCarpetsEverywhere() : BombPage(VisualTags.Rainbow, VisualTags.Rainbow, "carpets") { public override float SecondsToPicture => 2.15f; }

/// Room after room is left as soon as its things are gone.
sealed class ObstacleRooms() : ObstaclePage("rooms", VisualTags.Cupid, VisualTags.Ice, VisualTags.Mist) { public override float SecondsToPicture => 5.2f; }
