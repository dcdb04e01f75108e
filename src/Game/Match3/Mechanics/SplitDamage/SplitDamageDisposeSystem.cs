using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Keeps the hits on single cells until they land. A landed hit can be seen for one frame.
public sealed class SplitDamageDisposeSystem : BoardSystem
{
    Query landed = null!, flying = null!;
    int sourceId;

    /// An id for one source of damage: an explosion, a rocket, a matched colour, a blow.
    public int IncrementSourceId() => ++sourceId;

    /// <param name="tag">the colour of a colour hit</param>
    public void CreateDamage(Cell cell, float delay, SplitDamageType type, VisualTags tag, int source) =>
        World.Create(new SplitCollectComponent(cell, source, delay, tag, type));

    protected override void Created()
    {
        // Those who feel the hits rest during a pause, and would miss one that lands then.
        RequireMainLoop();
        Require<SplitCollectComponent>();
        landed = Find<SplitCollectComponent, SplitCollectReadyComponent>();
        flying = Find(Match.All<SplitCollectComponent>().None<SplitCollectReadyComponent>());
    }

    protected override void Update(float delta)
    {
        World.Destroy(landed);
        foreach (var hit in flying)
            if ((World.Get<SplitCollectComponent>(hit).Delay -= delta) <= 0)
                World.Add<SplitCollectReadyComponent>(hit);
    }
}
