using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Once asked, keeps the level free of tutorial marks.
public sealed class DiscardTutorHintSystem : BoardSystem
{
    Query marked = null!;

    protected override void Created()
    {
        Require<HintDiscardComponent>();
        marked = Require<TutorialHintComponent>();
    }

    protected override void Update(float delta) => World.Remove<TutorialHintComponent>(marked);
}
