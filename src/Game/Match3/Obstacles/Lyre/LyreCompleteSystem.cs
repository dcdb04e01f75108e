using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Switches all lyres off once their goal is reached: from then on nothing hits them.
public sealed class LyreCompleteSystem : BoardSystem
{
    Query lyres = null!;

    protected override void Created()
    {
        RequireMainLoop();
        Require<MissionGoalDone, LyreItemComponent>();
        lyres = Require(Match.All<LyreItemComponent, FieldItemComponent>().None<LyreCompleteComponent>());
    }

    protected override void Update(float delta)
    {
        foreach (var lyre in lyres)
        {
            LyreHelper.Release(World, lyre);
            World.Remove<MatchingAreaReact>(lyre);
            World.Remove<RainbowTargetAreaReact>(lyre);
            World.Add<LyreCompleteComponent>(lyre);
            World.Add<BombReactionBlockComponent>(lyre);
            World.Add<RainbowReactionBlockComponent>(lyre);
            World.Add<RestoreBlockComponent>(lyre);
            Board.Views[lyre].OnToOff();
        }
    }
}
