using System.Text.Json;
using Cloudlift.Engine.Assets;
using Cloudlift.Game;
using Cloudlift.Game.Map.Field;
using Cloudlift.Game.Match3;

namespace Cloudlift.Checks;

/// How map and board feel: the game would play with its usual settings instead of these, and only say so in its log.
static class SettingsCheck
{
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
        try { JsonDocument.Parse(text, ProjectPreferences.Format).Dispose(); }
        catch (JsonException slip)
        {
            mistakes.Add(new(ProjectPreferences.DefConfigPath, (int)(slip.LineNumber ?? 0) + 1, (int)(slip.BytePositionInLine ?? 0) + 1, JsonFile.ReasonOf(slip, text)));
        }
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
