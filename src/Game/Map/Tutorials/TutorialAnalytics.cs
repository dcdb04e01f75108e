using Cloudlift.Game.Model;

namespace Cloudlift.Game.Map.Tutorials;

/// Tells the statistics how far a lesson has come.
public sealed class TutorialAnalytics(ITutorialAnalyticsController? analytics, IQuestController quests, IMission mission, int tutorialId)
{
    /// Steps count from 1; the lesson itself is 0.
    public void Send(TutorialType type, ActionType action, int step = 0) =>
        analytics?.TutorialEvent(new AnalyticsTutorial(quests.ActiveQuests is [.., var last] ? last.QuestId : 0, mission.MissionId, tutorialId, type, action, step));
}
