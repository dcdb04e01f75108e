using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Makes the root of a figure with a reward the source of its bomb. The bomb appears in the next frame.
public sealed class MatchingCollectRewardSystem : BoardSystem
{
    Query rewarded = null!, lastBombs = null!;

    protected override void Created()
    {
        RequireMainLoop();
        Require<FigureRootComponent, FigureInfoComponent>();
        Require<FigureIndexComponent, CollectHandlerComponent>();
        lastBombs = Find<LastBombsComponent>();
        rewarded = Find<FigureRootComponent, FigureInfoComponent, ItemSource>();
    }

    protected override void Update(float delta)
    {
        foreach (var figure in rewarded)
        {
            // Something else may have taken the root meanwhile: then there is no bomb.
            var root = World.Get<FigureRootComponent>(figure).FieldItem;
            if (lastBombs.IsEmpty)
            {
                World.Add(root, World.Get<ItemSource>(figure));
                World.Add(root, new BombTarget());
            }
            World.Destroy(figure);
        }
    }
}
