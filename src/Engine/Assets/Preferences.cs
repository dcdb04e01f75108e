using System.Text.Json;
using System.Text.Json.Nodes;
using Cloudlift.Engine.Diagnostics;

namespace Cloudlift.Engine.Assets;

/// Small settings by name, whole numbers and texts, kept over restarts once <see cref="Save"/> was called.
/// Without a folder they live as long as the program.
public sealed class Preferences
{
    const string File = "preferences.json";

    /// A name written twice by hand would be found out only when a setting is asked for.
    static readonly JsonDocumentOptions Format = new() { AllowDuplicateProperties = false };

    readonly Folder? folder;
    readonly JsonObject values;
    bool changed;

    public Preferences(Folder? folder = null)
    {
        this.folder = folder;
        values = Load();
    }

    public bool Has(string key) => values.ContainsKey(key);

    public int GetInt(string key, int fallback = 0) => values[key] is JsonValue value && value.TryGetValue(out int number) ? number : fallback;

    public string GetText(string key, string fallback = "") => values[key] is JsonValue value && value.TryGetValue(out string? text) ? text : fallback;

    public void Set(string key, int number) => Put(key, number);
    public void Set(string key, string text) => Put(key, text);

    public void Remove(string key) => changed |= values.Remove(key);

    /// The file is replaced as a whole, so a crash meanwhile leaves the settings as they were.
    public void Save()
    {
        if (!changed || folder is null)
            return;
        try
        {
            folder.Write(File, values.ToJsonString(new JsonSerializerOptions { WriteIndented = true }));
            changed = false;
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            Log.Error($"[Preferences] Cannot save {folder.Root}/{File}: {failure.Message}. The settings hold until the game closes.");
        }
    }

    void Put(string key, JsonNode value)
    {
        values[key] = value;
        changed = true;
    }

    JsonObject Load()
    {
        if (folder is null || !folder.Exists(File))
            return [];
        try
        {
            return JsonNode.Parse(folder.ReadText(File), documentOptions: Format) as JsonObject ?? throw new JsonException("it holds no object");
        }
        catch (Exception failure) when (failure is JsonException or IOException or UnauthorizedAccessException)
        {
            Log.Error($"[Preferences] Cannot read {folder.Root}/{File}: {failure.Message}. Starting with the usual settings.");
            return [];
        }
    }
}
