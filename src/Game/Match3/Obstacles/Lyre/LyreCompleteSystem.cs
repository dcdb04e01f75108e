using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Switches all lyres off once their goal is reached: from then on nothing hits them.
public sealed class LyreCompleteSystem : BoardSystem
{
    struct OffComponent;

    Query lyres = null!;

    protected override void Created()
    {
        RequireMainLoop();
        Require<MissionGoalDone, LyreItemComponent>();
        lyres = Require(Match.All<LyreItemComponent, FieldItemComponent>().None<OffComponent>());
    }

    protected override void Update(float delta)
    {
        foreach (var lyre in lyres)
        {
            // What was about to hit it. Hits that are due already have just been answered.
            World.Remove<CollectHandlerComponent>(lyre);
            World.Remove<MatchingAreaReact>(lyre);
            World.Remove<RainbowTargetAreaReact>(lyre);
            World.Add<OffComponent>(lyre);
            World.Add<BombReactionBlockComponent>(lyre);
            World.Add<RainbowReactionBlockComponent>(lyre);
            World.Add<RestoreBlockComponent>(lyre);
            Board.Views[lyre].OnToOff();
        }
    }
}
