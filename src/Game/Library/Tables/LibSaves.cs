using System.Text.Json;
using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Diagnostics;

namespace Cloudlift.Game.Library;

/// A prepared state of a player that design and test staff can restore: the whole save as text.
public sealed record Save(int Id, string? Name, string Data);

/// The saves of the design document, and those that a restore from the game server left on this machine.
public sealed class LibSaves
{
    const string FolderName = "ZipSaves";
    const int FirstFileId = 50000;

    readonly List<Save> saves = [];

    public LibSaves() => Saves = saves.AsReadOnly();

    public IReadOnlyList<Save> Saves { get; }

    /// Raised for every save of the document, at each load; not for files.
    public event Action<Save>? OnSaveAdded;

    public void AddSave(Save save)
    {
        saves.Add(save);
        OnSaveAdded?.Invoke(save);
    }

    public void AddFile(Save save) => saves.Add(save);

    internal void Read(DesignDocument document, string table, Folder? personalData)
    {
        saves.Clear();
        document.EachRecord(table, json =>
            AddSave(new(json["id"].AsInt(), json["name"].AsText(), json["data"].AsNodeText())));

        if (personalData?.Resolve(FolderName) is { } folder && Directory.Exists(folder))
            try
            {
                ReadFiles(folder);
            }
            catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
            {
                Log.Warning($"[Library] The saved states in {folder} can't be listed: {failure.Message}");
            }
    }

    /// A damaged file costs itself and nothing else.
    void ReadFiles(string folder)
    {
        var id = FirstFileId;
        foreach (var path in Directory.EnumerateFiles(folder, "fromServer*").Order(StringComparer.Ordinal))
            try
            {
                var text = File.ReadAllText(path);
                using (JsonDocument.Parse(text))
                    AddFile(new(id++, Path.GetFileNameWithoutExtension(path), text));
            }
            catch (Exception failure) when (failure is IOException or UnauthorizedAccessException or JsonException)
            {
                Log.Warning($"[Library] The saved state {path} can't be read and is skipped: {failure.Message}");
            }
    }
}
