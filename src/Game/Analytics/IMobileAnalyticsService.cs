using Cloudlift.Engine.Diagnostics;

namespace Cloudlift.Game.Analytics;

/// Somebody outside of the game who counts how it is used. Bind one before AnalyticsInstaller to have it told.
public interface IMobileAnalyticsService
{
    /// What is missing, empty when all is there.
    Task<string> CheckAndFixDependencies();

    /// The values are texts, long and double.
    void LogEvent(string name, KeyValuePair<string, object>[] parameters);

    void SetUserId(string userId);
}

/// Stands in for a service: whoever reads the log sees what it would be told.
sealed class AnalyticsLog : IMobileAnalyticsService
{
    public Task<string> CheckAndFixDependencies() => Task.FromResult("");

    public void LogEvent(string name, KeyValuePair<string, object>[] parameters) =>
        Log.Info($"[Analytics] {string.Join(", ", parameters.Select(parameter => $"{parameter.Key} {parameter.Value}"))}");

    public void SetUserId(string userId) { }
}
