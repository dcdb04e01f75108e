using System.Text.Json;
using Cloudlift.Engine.Assets;
using Cloudlift.Game;
using Cloudlift.Game.Map.Field;
using Cloudlift.Game.Match3;

namespace Cloudlift.Checks;

/// How map and board feel: the game would play with its usual settings instead of these, and only say so in its log.
static class SettingsCheck
{
    /// What ProjectPreferences asks for, and what it takes for an answer: anything else counts as left out.
    static readonly Dictionary<string, (JsonValueKind[] Kinds, string Words)> switches = new()
    {
        ["branch"] = Text, ["publishSHA"] = Text, ["match3Prefab"] = Text, ["match3sound"] = Text,
        ["servers"] = ([JsonValueKind.Object], "{...}"),
        ["match3DebugLevels"] = ([JsonValueKind.True, JsonValueKind.False], "true or false"),
        ["reinitBlocked"] = OneOrNone, ["blockExplorationTutorial"] = OneOrNone, ["blockM3Tutorial"] = OneOrNone,
    };

    static (JsonValueKind[], string) Text => ([JsonValueKind.String], "a text");
    static (JsonValueKind[], string) OneOrNone => ([JsonValueKind.Number], "1 or 0");

    public static IReadOnlyList<Mistake> Run(Folder content)
    {
        var mistakes = new List<Mistake>();
        mistakes.Look(ExplorationSettings.File, () => ExplorationSettings.Parse(content.ReadText(ExplorationSettings.File)));
        mistakes.Look(TuningFile.Name, () => CheckTuning(content, mistakes));
        if (content.Exists(ProjectPreferences.DefConfigPath))
            mistakes.Look(ProjectPreferences.DefConfigPath, () => CheckSwitches(content, mistakes));
        return mistakes;
    }

    static void CheckSwitches(Folder content, List<Mistake> mistakes)
    {
        var text = content.ReadText(ProjectPreferences.DefConfigPath);
        try
        {
            using var document = JsonDocument.Parse(text, ProjectPreferences.Format);
            if (document.RootElement.ValueKind != JsonValueKind.Object)
                Say("", "the switches stand in one object: {...}");
            else
                foreach (var written in document.RootElement.EnumerateObject())
                    if (!switches.TryGetValue(written.Name, out var known))
                        Say(written.Name, $"there is no switch \"{written.Name}\", only {string.Join(", ", switches.Keys)}");
                    else if (!known.Kinds.Contains(written.Value.ValueKind))
                        Say(written.Name, $"\"{written.Name}\" is {known.Words}: what stands here counts as left out");
        }
        catch (JsonException slip)
        {
            mistakes.Add(new(ProjectPreferences.DefConfigPath, (int)(slip.LineNumber ?? 0) + 1, (int)(slip.BytePositionInLine ?? 0) + 1, JsonFile.ReasonOf(slip, text)));
        }

        void Say(string name, string reason) =>
            mistakes.Add(Mistake.In(ProjectPreferences.DefConfigPath, text, text.IndexOf($"\"{name}\"", StringComparison.Ordinal), reason));
    }

    static void CheckTuning(Folder content, List<Mistake> mistakes)
    {
        const float Most = 10_000;
        var text = content.ReadText(TuningFile.Name);
        foreach (var (setting, value) in TuningFile.Read(content))
            if (value < 0 || value > Most || value == 0 && $"{setting}".EndsWith("Speed", StringComparison.Ordinal))
                mistakes.Add(Mistake.In(TuningFile.Name, text, text.IndexOf($"\"{setting}\"", StringComparison.Ordinal),
                    value == 0 ? $"with {setting} 0 nothing moves any more" : $"{setting} is {value}: from 0 to {Most} are possible"));
    }
}
