namespace Cloudlift.Game.Analytics;

/// Tutorials and the interface, as events. The order of the values is the server's.
public static class AnalyticsTutorHelper
{
    /// Nothing for what the statistics don't know.
    public static AnalyticData? AnalyticsEvent<T>(T data, Func<string, AnalyticData> create) => data switch
    {
        AnalyticsTutorial tutorial => create("tutorial")
            .AddParam("questId", tutorial.QuestId).AddParam("missionId", tutorial.MissionId).AddParam("tutorialId", tutorial.TutorialId)
            .AddParam("tutorialType", GetTutorialTypeString(tutorial.TutorialType))
            .AddParam("actionType", $"{tutorial.ActionType}".ToLowerInvariant()).AddParam("stepId", tutorial.StepId),
        AnalyticsTutorialStep step => create("tutorialStep")
            .AddParam("tutorialId", step.TutorialId).AddParam("tutorialType", $"{step.TutorialType}".ToLowerInvariant()).AddParam("step", step.Step),
        AnalyticsClientFPS rate => create("clientFps")
            .AddParam("scene", rate.Scene)
            .AddParam("missionId", rate.MissionId).AddParam("level", rate.Level).AddParam("questId", rate.QuestId)
            .AddParam("deviceName", rate.DeviceName).AddParam("fps", rate.Fps > 0 ? rate.Fps : 0.0)
            .AddParam("time", rate.Time).AddParam("appVersion", rate.AppVersion),
        AnalyticsButtonClick click => create("clientButtonClick").AddParam("windowName", click.WindowName).AddParam("buttonName", click.ButtonName),
        _ => null,
    };

    /// The server knows tutorials by these words, their steps by the plain names.
    public static string GetTutorialTypeString(TutorialType type) => type switch
    {
        TutorialType.Exploration => "exploration",
        TutorialType.ExplorationSubStep => "exploration_substep",
        TutorialType.Match3 => "match_3",
        _ => throw new ArgumentOutOfRangeException(nameof(type), type, "no such kind of tutorial"),
    };
}
