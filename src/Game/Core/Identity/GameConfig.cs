namespace Cloudlift.Game;

/// Where the game server is, and how the game names itself to it. Without an address the game is played alone.
public sealed class GameConfig
{
    /// What the server knows of this game, and expects in every request.
    public const string ApplicationId = "com.cloudlift.game", Platform = "android";

    /// <param name="server">the server to use whatever the switches say; none for theirs</param>
    public GameConfig(ProjectPreferences preferences, string? server = null)
    {
        if (server is { Length: > 0 })
            BaseRpcUrl = server;
        else if (preferences.PublicSHA.Trim().Length > 0)
            BaseRpcUrl = GameURLHelper.GetPublicURL(preferences, preferences.PublicSHA);
        else
            BaseRpcUrl = GameURLHelper.GetBranchURL(preferences, preferences.Branch);
    }

    /// Every question goes here; empty when there is no server.
    public string BaseRpcUrl { get; }

    public bool HasServer => BaseRpcUrl.Length > 0;
}

/// The addresses of the servers that the project's switches name.
public static class GameURLHelper
{
    public static string GetPublicURL(ProjectPreferences preferences, string publicSha) =>
        Join(preferences.GetServer("public"), $"/{publicSha}/api/index.php/");

    public static string GetBranchURL(ProjectPreferences preferences, string branch) => branch is "stage" or "dev" or "prod"
        ? Join(preferences.GetServer(branch), "/api/")
        : Join(preferences.GetServer("default"), $"/{branch}/api/index.php/");

    static string Join(string server, string path) => server.Length == 0 ? "" : server.TrimEnd('/') + path;
}
