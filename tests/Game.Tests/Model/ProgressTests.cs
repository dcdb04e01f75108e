/*
 * Checks the parts of the player's state that mark how far the game has come: mission, skin,
 * chapter, level, camera, entry points, puzzles and tutorials. Each test builds its own player,
 * changes values through player.Info or an internal interface, and in two of them reads them back
 * after Restart. References taken before a restart are fetched again, because the model behind
 * them is replaced.
 */
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Game.Library;
using Cloudlift.Game.Model;
using Cloudlift.Game.Saves;

namespace Cloudlift.Game.Tests;

public sealed class ProgressTests
{
    [Fact]
    public void A_new_player_stands_at_the_beginning()
    {
        using var player = new TestPlayer();
        var info = player.Info;
        Assert.Equal((1, SkinTone.Light, 1, 0), (info.Mission.MissionId, info.Mission.SkinTone, info.Chapter.CurrentChapter, info.Player.LastCompleteQuest));
        // Without any entry a name counts as locked, so a new player needs no rows for what is
        // closed.
        Assert.True(info.Player.IsLocked("shop"));
        // No zoom has been stored yet; false tells the caller so, and the out value is not to be
        // used.
        Assert.False(info.GameLevel.TryGetCameraZoom(11, out _));
        Assert.Equal(11, info.GameLevel.CurrentLevel);
    }

    [Fact]
    public void Progress_is_there_again_after_a_restart()
    {
        using var player = new TestPlayer();
        var won = new List<(int, int)>();
        var mission = player.Get<IMissionInternal>();
        // The listener notes the current mission next to the one announced. The pair (7, 7) shows
        // that the notice goes out before the number moves on to 8.
        mission.OnMissionComplete += notice => won.Add((notice.Value, mission.MissionId));
        mission.SetMission(7);
        // A defeat raises no notice and leaves the mission at 7; only the victory after it counts.
        mission.MissionFinish(isVictory: false);
        mission.MissionFinish(isVictory: true);
        Assert.Equal([(7, 7)], won);
        mission.ChangeSkin();

        player.Info.Player.UnlockValue("shop");
        player.Info.Player.LastCompleteQuest = 5;
        // An unknown chapter is ignored, as is the unknown level 99 below. The valid calls that
        // follow set the values expected after the restart, chapter 2 and level 21.
        player.Info.Chapter.GoToChapter(99, 1); // there is no such episode
        player.Info.Chapter.GoToChapter(2, 21);
        player.Info.GameLevel.GoToLevel(99);
        player.Info.GameLevel.GoToLevel(21);
        player.Info.GameLevel.SetPlayerTilePosition(21, new(3, 4, 0));
        player.Info.GameLevel.SetCameraZoom(21, 1.5f);
        player.Info.GameState.WriteIsInMatch3(true);
        player.Info.EntryPoints.SetState(new(21, "pier"), EntryStatus.Open);
        player.Info.Puzzle.UpdateState(new(21, 4), new(new(21, 4), isActive: true));
        player.Restart();

        var info = player.Info;
        Assert.Equal((8, SkinTone.Dark, 2, 5), (info.Mission.MissionId, info.Mission.SkinTone, info.Chapter.CurrentChapter, info.Player.LastCompleteQuest));
        Assert.False(info.Player.IsLocked("shop"));
        Assert.Equal(21, info.GameLevel.CurrentLevel);
        Assert.Equal(new(3, 4), info.GameLevel.GetMainCharacterStartPosition(21));
        Assert.True(info.GameLevel.TryGetCameraZoom(21, out var zoom) && zoom == 1.5f);
        Assert.True(info.GameState.ReadIsInMatch3());
        // Open and Unlocked are separate states, so an entry that is open does not count as
        // unlocked.
        Assert.True(info.EntryPoints.IsOpen(21, "pier") && !info.EntryPoints.IsUnlocked(21, "pier"));
        Assert.True(info.Puzzle.IsActive(new(21, 4)));
    }

    [Fact]
    public void Entry_points_never_close()
    {
        using var player = new TestPlayer();
        using var log = Log.Capture();
        var told = new List<EntryStatus>();
        player.Info.EntryPoints.OnEntryChanged += entry => told.Add(entry.State);

        player.Info.EntryPoints.SetState(new(11, "pier"), EntryStatus.Unlocked);
        // Unlocked lies beyond Open, so this step back is refused with an error and the entry
        // keeps its state.
        player.Info.EntryPoints.SetState(new(11, "pier"), EntryStatus.Open);
        player.Info.EntryPoints.InitState(new(11, "cave"), EntryStatus.Open);
        // Both notices carry Unlocked. Open is not told to anybody, neither for the refused step
        // nor for the cave set by InitState.
        Assert.Equal([EntryStatus.Unlocked, EntryStatus.Unlocked], told);
        Assert.Equal(["Entry point 11:pier invalid transition Unlocked >> Open ignored, check your configs!"], log.Errors);
    }

    [Fact]
    public void A_tutorial_runs_once_and_before_all_others()
    {
        // Tutorial 1 has an empty label and needs one piece of wood, 2 belongs to episode 2 only,
        // and 3 has no episode and fits them all.
        using var player = new TestPlayer("""
            {"tutorial": [
                {"id": 1, "label": "", "asset": "walk", "requirements": {"item": {"id": 31, "amount": 1}}},
                {"id": 2, "label": "map", "asset": "zoom", "episode": 2},
                {"id": 3, "label": "map", "asset": "tap"}]}
            """);
        var tutorials = player.Get<ITutorialInternal>();
        // Uses the variable tutorials and not a copy, so after the restart the same function asks
        // the new model.
        TutorialData Check(string? label, int episode = 1) => tutorials.CheckStart(player.Get<CommonCheckerFactory>(), label, episode);

        // A null label finds the tutorial with the empty one. Without wood its requirement is not
        // met, and the answer is an empty entry with Id 0.
        Assert.False(Check(null).Id > 0);
        player.Purse.ApplyReward(Reward.CreateWithItem(TestPlayer.Wood, 1));
        Assert.Equal(new(1, "walk"), Check(null));
        Assert.Equal(new(3, "tap"), Check("map"));
        // In episode 2 both map tutorials fit and the earlier row wins; in episode 1 the second
        // row is passed over and 3 is chosen.
        Assert.Equal(new(2, "zoom"), Check("map", episode: 2));

        tutorials.RaiseTutorialState(3, TutorialState.Started);
        player.Restart();
        tutorials = player.Get<ITutorialInternal>();
        // Tutorial 3 was started but not completed, so it comes back ahead of everything else.
        // Neither its label "map" nor tutorial 1, whose wood is there, changes that.
        Assert.Equal(new(3, "tap"), Check(null, episode: 2));

        tutorials.CompleteTutorial(3);
        // A late Started must not reopen a completed tutorial. With 3 done and 2 bound to episode
        // 2, nothing is left for "map" in episode 1, hence Id 0.
        tutorials.RaiseTutorialState(3, TutorialState.Started);
        Assert.True(tutorials.IsCompleted(3));
        Assert.Equal(0, Check("map").Id);
    }
}
