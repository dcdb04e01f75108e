using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Nodes;
using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Diagnostics;

namespace Cloudlift.Game.Saves;

/// Keeps saves under a name, as texts beside the live one, and brings them back.
/// Whoever has the live save open hands it in, and builds the model anew after it was replaced.
public sealed class SavesTool(Folder data, Folder program, Storage? open = null) : ISavesTool
{
    /// What was played until another save took its place.
    public const string Replaced = "replaced";

    const string BundleExtension = ".bundle", Beside = "saves.new";

    static readonly JsonSerializerOptions Plain = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    readonly FileStorage files = new(data);

    string FolderPath => data.Resolve(FileStorage.Saves);
    string LivePath => Path.Combine(FolderPath, SaveFile.DatabaseName);

    public IReadOnlyList<string> GetSaveList()
    {
        var folder = Directory.CreateDirectory(data.Resolve(FileStorage.Backups)).FullName;
        // Other programs leave files of their own there, and other systems allow names that lead nowhere on this one.
        return [.. Directory.EnumerateFiles(folder, "*" + FileStorage.BackupEnding).Select(Path.GetFileNameWithoutExtension).OfType<string>().Where(FileStorage.IsName)];
    }

    /// When it was kept.
    public DateTime TimeOf(string name) => File.GetLastWriteTime(GetSavePath(name));

    internal string GetSavePath(string name) => data.Resolve(FileStorage.BackupFilePath(name));

    public void Keep(string name)
    {
        if (!TryKeep(name))
            throw new StorageException($"Nothing was played yet in {data.Root}: there is no save to keep.");
    }

    /// False when nothing was played yet.
    bool TryKeep(string name)
    {
        var path = GetSavePath(name); // refuses a bad name before anything is opened
        if (open is null && !File.Exists(LivePath) && !data.Exists(SaveFile.CopyName)) // the next game would begin with the copy
            return false;
        using var live = open is null ? new Storage(data, program) : null;
        var text = (open ?? live)!.GetWholeDump();
        if (text.Length == 0)
            return false;
        files.SaveBackup(name, text);
        Log.Info($"Kept save: {path}");
        return true;
    }

    /// The next game begins from the start; false when it would have anyway.
    public bool BeginAnew()
    {
        if (!TryKeep(Replaced))
            return false;
        DropSave();
        return true;
    }

    public void Forget(string name) => File.Delete(PathOfKept(name));

    public void LoadSave(string name)
    {
        var text = GetFromFile(PathOfKept(name));
        if (text.Trim('\0', ' ', '\r', '\n', '\t').Length == 0)
            throw new StorageException($"The save \"{name}\" is empty, so nothing was changed.");
        var beside = new Folder(data.Resolve(Beside));
        try
        {
            DropBeside(); // of somebody who was interrupted here
            // Built beside the live save, and whole before it takes its place.
            using (var storage = new Storage(beside, program))
                storage.ExecuteDump(text);
            TryKeep(Replaced);
            open?.Finish();
            var built = Path.Combine(beside.Resolve(FileStorage.Saves), SaveFile.DatabaseName);
            File.SetLastWriteTimeUtc(built, DateTime.UtcNow); // newer than the live one's copy, which must not pass for its own
            Directory.CreateDirectory(FolderPath);
            SaveFile.DropLogs(LivePath);
            File.Move(built, LivePath, overwrite: true);
            data.Delete(SaveFile.CopyName);
        }
        finally
        {
            DropBeside();
            open?.Open();
        }
        if (open is null)
            new Storage(data, program).Dispose(); // makes its copy
        Log.Info($"Loaded save: {name}");

        void DropBeside()
        {
            if (Directory.Exists(beside.Root))
                Directory.Delete(beside.Root, recursive: true);
        }
    }

    /// An open save is closed first, or all that is played later would be lost with the file.
    public void DropSave()
    {
        if (open != null)
            open.Finish();
        else if (File.Exists(LivePath))
            new Storage(data, program).Dispose(); // fails while a game has it open
        Log.Info($"DropSave, {FolderPath}");
        foreach (var path in Directory.GetFiles(FolderPath))
        {
            Log.Info($"DropSave, file: {Path.GetFileName(path)}");
            if (Path.GetExtension(path) != BundleExtension)
                File.Delete(path);
        }
        Log.Info("Current Save has been Deleted");
    }

    public JsonNode GetSaveData()
    {
        var all = new JsonObject();
        foreach (var path in Directory.EnumerateFiles(FolderPath))
            all[Path.GetFileName(path)] = GetFromFile(path);
        return all;
    }

    /// The path may be no more than a kept save's name.
    public void SaveToFile(JsonNode node, string path, bool isOnlyName)
    {
        if (isOnlyName)
            Directory.CreateDirectory(Path.GetDirectoryName(path = GetSavePath(path))!);
        File.WriteAllText(path, node.ToJsonString(Plain), new UTF8Encoding(encoderShouldEmitUTF8Identifier: false));
    }

    string PathOfKept(string name) => GetSavePath(name) is var path && File.Exists(path) ? path
        : throw new StorageException($"No save \"{name}\" is kept. {(GetSaveList() is { Count: > 0 } kept ? $"There are: {string.Join(", ", kept)}" : "There are none yet")}.");

    /// Also while the game has it open.
    internal static string GetFromFile(string path)
    {
        using var reader = new StreamReader(new FileStream(path, FileMode.Open, FileAccess.Read, FileShare.ReadWrite | FileShare.Delete));
        return reader.ReadToEnd();
    }
}
