using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

public static class DiscardTutorialHelper
{
    /// The player has gone another way than the tutorial: it stops pointing at items.
    public static void DiscardHint(World world)
    {
        if (!world.Query<TutorialHintComponent>().IsEmpty)
            world.Create(new HintDiscardComponent());
    }
}
