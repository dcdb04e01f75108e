using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// A lyre that has been hit sounds, counts, and stays. When its request was due the goal took notice of it;
/// here, before anybody takes the lyre away, the request goes, and the lyre can be hit again.
public sealed class LyreGoalFlySystem : BoardSystem
{
    Query hit = null!;

    protected override void Created()
    {
        RequireMainLoop();
        hit = Require<LyreItemComponent, FieldItemComponent, ReadyToCollectComponent>();
    }

    protected override void Update(float delta)
    {
        foreach (var lyre in hit)
        {
            Board.Views[lyre].OnShake();
            LyreHelper.Release(World, lyre);
        }
    }
}
