using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Lets what has survived a hit show the next one.
public sealed class AnimatedCleanUpSystem : BoardSystem
{
    Query shown = null!;

    protected override void Created()
    {
        RequireMainLoop();
        shown = Require(Match.All<ItemAnimated>().None<ExplosionComponent, CollectHandlerComponent>());
    }

    protected override void Update(float delta) => World.Remove<ItemAnimated>(shown);
}
