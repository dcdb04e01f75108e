using Cloudlift.Engine.Diagnostics;
using Cloudlift.Game.Library;
using Cloudlift.Game.Transactions;

namespace Cloudlift.Game.Tests;

public sealed class ActionContainerTests
{
    static readonly ActionDataBase Route = new ShowRouteActionData(1);
    static readonly ActionDataBase Gift = new ShowRewardActionData(1, Reward.CreateEmpty(), null, BlocksTouch: false, null);
    static readonly ActionDataBase ToPlayer = new NavigateToPlayerActionData(0);
    static readonly ActionDataBase Talk = new TalkDialogActionData(1);
    static readonly ActionDataBase ToQuest = new AutoNavigateActionData(Requirements.Empty);

    [Fact]
    public void The_camera_goes_on_after_everything_else_that_came_together()
    {
        var queue = new ActionContainer();
        queue.AddVisualData([Route, Gift, ToPlayer, Talk, ToQuest], instant: false);
        queue.AddVisualData([Gift], instant: false);
        Assert.Equal([Gift, Talk, ToQuest, Route, ToPlayer, Gift], Enumerable.Range(0, 6).Select(_ => queue.GetActionData()));

        using var log = Log.Capture();
        Assert.Null(queue.GetActionData());
        Assert.Equal(["Incorrect operation on Empty Action Queue"], log.Errors);
    }

    [Fact]
    public void A_thing_gives_what_it_has_when_the_scene_in_which_it_changes_has_been_seen()
    {
        var scene = new ActionsContainerActionData(1, LetterBox: true, FirstEpisodeQuest: false, [], []);
        var music = new StartMusicActionData("story", null);
        var queue = new ActionContainer();
        queue.AddVisualData([Gift, music, scene, Talk, Gift, Talk, scene], instant: false);
        Assert.Equal([music, scene, Gift, Talk, Gift, Talk, scene], queue.Waiting);
    }

    [Fact]
    public void What_comes_instantly_skips_what_waits()
    {
        var queue = new ActionContainer();
        queue.AddVisualData([], instant: true);
        Assert.False(queue.HasData || queue.IsSkipActive);

        queue.AddVisualData(Talk, instant: false);
        queue.AddVisualData([Gift, Gift], instant: true);
        queue.AddVisualData(Talk, instant: true);
        var skipping = new List<bool>();
        while (queue.HasData)
        {
            skipping.Add(queue.IsSkipActive);
            queue.GetActionData();
        }
        Assert.Equal([true, true, true, true, true, false], skipping);
    }

    [Fact]
    public void The_queue_can_be_looked_through()
    {
        var queue = new ActionContainer();
        queue.AddVisualData([Talk, Gift], instant: false);
        Assert.False(queue.QueueHaveTouchBlockers);
        queue.AddVisualData([ToQuest, new UserZoomResetActionData(2), new UserZoomResetActionData(3)], instant: false);
        Assert.True(queue.QueueHaveTouchBlockers);
        Assert.True(queue.TryGetActionData(VisualActionType.UserZoomReset, out var found) && found is UserZoomResetActionData { Zoom: 2 });
        Assert.False(queue.TryGetActionData(VisualActionType.Hint, out _));
    }
}
