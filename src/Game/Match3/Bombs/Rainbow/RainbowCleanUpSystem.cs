using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// What has survived a colour bomb, such as ice with a layer left, may be taken by the next one.
public sealed class RainbowCleanUpSystem : BoardSystem
{
    Query survivors = null!;

    protected override void Created() => survivors = Require(Match.All<FieldItemComponent>()
        .Any<IsCollectedByRainbow, IsCollectedByRainbowCombo, RainbowBlockProcessedComponent, RainbowMarkComponent>()
        .None<CollectHandlerComponent, CollectQueueComponent>());

    protected override void Update(float delta)
    {
        foreach (var item in survivors)
        {
            World.Remove<IsCollectedByRainbow>(item);
            World.Remove<IsCollectedByRainbowCombo>(item);
            World.Remove<RainbowBlockProcessedComponent>(item);
            World.Remove<RainbowBlockDelay>(item);
            World.Remove<RainbowMarkComponent>(item);
            World.Remove<CarpetSpawnDelayComponent>(item);
        }
    }
}
