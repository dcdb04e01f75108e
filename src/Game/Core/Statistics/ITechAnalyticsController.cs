namespace Cloudlift.Game;

/// Takes what the player does with the interface, for the statistics.
public interface ITechAnalyticsController
{
    void TechEvent<T>(T data);
}

public readonly record struct AnalyticsButtonClick(string WindowName, string ButtonName);

/// How smoothly the game runs.
public readonly record struct AnalyticsClientFPS(string Scene, int Time, int MissionId,
    int Level, int QuestId, double Fps, string DeviceName, string AppVersion);
