using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Ends the time in which an obstacle is spared after a hit. It begins once the hit has been answered.
public sealed class AreaDamageReleaseSystem : BoardSystem
{
    Query spared = null!;

    protected override void Created()
    {
        RequireMainLoop();
        spared = Require(Match.All<AreaDamageDoneComponent>().None<CollectHandlerComponent>());
    }

    protected override void Update(float delta)
    {
        foreach (var target in spared)
            if ((World.Get<AreaDamageDoneComponent>(target).Delay -= delta) < 0)
                World.Remove<AreaDamageDoneComponent>(target);
    }
}
