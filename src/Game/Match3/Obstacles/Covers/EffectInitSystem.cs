using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Lets the covers of a kind take over what they need from the item below. Where covers lie on each other, the lower kind goes first.
/// <typeparam name="TKind">the cover's kind component</typeparam>
public sealed class EffectInitSystem<TKind> : BoardSystem
{
    Query covers = null!;

    protected override void Created()
    {
        RequireInit();
        Require<ItemHierarchyInitedComponent>();
        covers = Require<TKind, LowLevelItemComponent>();
    }

    protected override void Update(float delta)
    {
        foreach (var cover in covers)
            CoverHelper.TakeOver(Board, cover, World.Get<LowLevelItemComponent>(cover).Value);
    }
}
