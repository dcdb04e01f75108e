using System.Text.Json;
using System.Text.Json.Nodes;
using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Diagnostics;

namespace Cloudlift.Game;

/// Switches for developers: which server, and what to leave out or force while trying something. They come with the game
/// (content/General/defaultConfig.json); the first change copies them into the player's preferences.
public sealed class ProjectPreferences : IMatch3Preferences
{
    public const string DefConfigPath = "General/defaultConfig.json";
    const string PreferencesKey = "Preferences";

    /// As all that designers write.
    public static readonly JsonDocumentOptions Format = new() { AllowDuplicateProperties = false, CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true };

    readonly Preferences preferences;
    readonly JsonObject switches;

    public ProjectPreferences(Preferences preferences, Folder content)
    {
        this.preferences = preferences;
        switches = Parse(preferences.GetText(PreferencesKey), "The preferences") ?? Parse(ReadDefaults(content), DefConfigPath) ?? [];
        PublicSHA = GetText("publishSHA");
    }

    /// Which build of the game a public server answers for; empty for a branch.
    public string PublicSHA { get; }
    public string Branch => GetText("branch");

    /// The address of the server of that name; empty when there is none.
    public string GetServer(string name) =>
        switches["servers"] is JsonObject servers && servers[name] is JsonValue address && address.TryGetValue(out string? text) ? text : "";

    /// What the server thinks of the player's state changes nothing here.
    public bool ReinitBlocked { get => IsOne("reinitBlocked"); set => Set("reinitBlocked", value ? 1.0 : 0.0); }

    public bool UseMatch3DebugLevels
    {
        get => switches["match3DebugLevels"] is JsonValue value && value.TryGetValue(out bool isOn) && isOn;
        set => Set("match3DebugLevels", value);
    }

    /// The level to play whatever the mission says; empty for none.
    public string Match3Prefab { get => GetText("match3Prefab"); set => Set("match3Prefab", value); }
    public string M3SoundPresetName => GetText("match3sound");

    public bool BlockExplorationTutorial { get => IsOne("blockExplorationTutorial"); set => Set("blockExplorationTutorial", value ? 1.0 : 0.0); }
    public bool BlockM3Tutorial { get => IsOne("blockM3Tutorial"); set => Set("blockM3Tutorial", value ? 1.0 : 0.0); }

    /// The mission to play next, until the game closes; 0 for the player's own.
    public int Match3Level { get; set; }

    string GetText(string name) => switches[name] is JsonValue value && value.TryGetValue(out string? text) ? text : "";
    bool IsOne(string name) => switches[name] is JsonValue value && value.TryGetValue(out double number) && number == 1;

    void Set(string name, JsonNode value)
    {
        switches[name] = value;
        preferences.Set(PreferencesKey, switches.ToJsonString());
        preferences.Save();
    }

    static string ReadDefaults(Folder content) => content.Exists(DefConfigPath) ? content.ReadText(DefConfigPath) : "";

    static JsonObject? Parse(string text, string source)
    {
        if (text.Length == 0)
            return null;
        try
        {
            return JsonNode.Parse(text, documentOptions: Format) as JsonObject ?? throw new JsonException("an object is expected");
        }
        catch (JsonException failure)
        {
            Log.Error($"[GAME PREFERENCE] {source} can't be understood and the usual switches count: {failure.Message}");
            return null;
        }
    }
}

/// Switches for those who work on levels.
public interface IMatch3Preferences
{
    /// A level to play instead of the mission's; empty for none.
    string Match3Prefab { get; }
    /// That level is one of the test levels.
    bool UseMatch3DebugLevels { get; }
    /// Empty for the usual one.
    string M3SoundPresetName { get; }
}
