using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Lets a kind answer the loss of a layer, in the frame after the hit. Until then no further hit counts.
/// <typeparam name="TKind">the obstacle's kind component</typeparam>
public class BaseItemChangeSystem<TKind> : BoardSystem
{
    Query changed = null!;

    protected override void Created()
    {
        RequireMainLoop();
        changed = Require(Match.All<TKind, AccessibleComponent, LayerComponent, NeedItemChangeComponent>());
    }

    protected override void Update(float delta)
    {
        foreach (var obstacle in changed)
        {
            AfterUpdate.Remove<NeedItemChangeComponent>(obstacle);
            OnChanged(obstacle, World.Get<LayerComponent>(obstacle).Value);
        }
    }

    /// The layers that are left.
    protected virtual void OnChanged(Entity obstacle, int layer) { }
}
