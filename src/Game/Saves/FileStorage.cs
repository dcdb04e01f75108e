using Cloudlift.Engine.Assets;

namespace Cloudlift.Game.Saves;

public interface IStorageWriter
{
    void Write(string name, string text);

    /// Backups lie in a folder of their own.
    void SaveBackup(string name, string data);
}

public interface IStorageReader
{
    /// Empty when there is no such save.
    string Read(string name);
}

/// Named states of a player as text files in the player's folder. The names may come from the downloaded
/// library, so one that would lead to another folder is refused.
public sealed class FileStorage(Folder personalData) : IStorageWriter, IStorageReader
{
    internal const string Saves = "saves", Backups = "ZipSaves", BackupEnding = ".save";

    public void Write(string name, string text) => personalData.Write(FilePath(name), text);
    public void SaveBackup(string name, string data) => personalData.Write(BackupFilePath(name), data);
    public string Read(string name) => personalData.Exists(FilePath(name)) ? personalData.ReadText(FilePath(name)) : "";
    public void DropFile(string name) => personalData.Delete(FilePath(name));

    /// Full paths of the saves whose names begin with the prefix.
    public string[] GetFilesToSend(string prefix = "") =>
        [.. Directory.EnumerateFiles(personalData.Resolve(Saves)).Where(path => Path.GetFileName(path).StartsWith(prefix.Trim(), StringComparison.Ordinal))];

    static string FilePath(string name) => $"{Saves}/{Check(name)}.json";
    internal static string BackupFilePath(string name) => $"{Backups}/{Check(name)}{BackupEnding}";

    internal static bool IsName(string name) => name.IndexOfAny(['/', '\\', ':']) < 0 && name is not ("" or "." or "..");

    static string Check(string name) => IsName(name)
        ? name
        : throw new ArgumentException($"\"{name}\" can't be the name of a save: it would lead to another folder");
}
