namespace Cloudlift.Engine.Assets;

/// A folder whose names can never lead out of it, and whose files are always whole:
/// a write goes beside the old file and is swapped in.
public class Folder
{
    public Folder(string root) => Root = Path.GetFullPath(root);

    public string Root { get; }

    /// The game's place for saves and settings: the operating system's per-user folder. Whoever writes there makes it, and says why when that fails.
    public static Folder PersonalData() => new(Path.Combine(
        Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify), "Cloudlift"));

    /// What the game is shipped with: `content` beside the program, or above it when it runs from a checkout.
    public static Folder Content()
    {
        for (var place = new DirectoryInfo(AppContext.BaseDirectory); place is not null; place = place.Parent)
            if (Directory.Exists(Path.Combine(place.FullName, "content")))
                return new Folder(Path.Combine(place.FullName, "content"));
        throw new DirectoryNotFoundException($"No folder \"content\" beside or above {AppContext.BaseDirectory}: the game's pictures, sounds and levels live there. Please put it back, or install the game again");
    }

    /// The full path of a name below this folder; false for a name with a ".." part, and for one that can't be a file's.
    /// A leading slash does no harm: names are joined as texts.
    public bool TryResolve(string name, out string path)
    {
        path = "";
        if (name.Contains('\0'))
            return false;
        foreach (var part in name.Split('/', '\\'))
            if (part == "..")
                return false;
        path = Path.GetFullPath(Root + "/" + name);
        return path == Root || path.StartsWith(Path.EndsInDirectorySeparator(Root) ? Root : Root + Path.DirectorySeparatorChar, StringComparison.Ordinal);
    }

    public string Resolve(string name) => TryResolve(name, out var path)
        ? path
        : throw new ArgumentException($"The name \"{name}\" leads out of the folder {Root}");

    public virtual bool Exists(string name) => TryResolve(name, out var path) && File.Exists(path);

    public byte[] Read(string name) => File.ReadAllBytes(Resolve(name));
    public string ReadText(string name) => File.ReadAllText(Resolve(name));

    /// Replaces the file as a whole: a crash or a full disk leaves the old version.
    public void Write(string name, ReadOnlySpan<byte> data) => Write(name, data, null);

    /// Readable by the user alone, where the operating system knows such files; elsewhere the folder is theirs anyway.
    public void WritePrivate(string name, ReadOnlySpan<byte> data) => Write(name, data, UnixFileMode.UserRead | UnixFileMode.UserWrite);

    void Write(string name, ReadOnlySpan<byte> data, UnixFileMode? rights)
    {
        var path = Resolve(name);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        var beside = path + ".new";
        try
        {
            var options = new FileStreamOptions { Mode = FileMode.Create, Access = FileAccess.Write };
            if (rights is not null && !OperatingSystem.IsWindows())
            {
                File.Delete(beside); // one that is left from a crash would keep its own rights
                options.UnixCreateMode = rights;
            }
            using (var file = new FileStream(beside, options))
            {
                file.Write(data);
                file.Flush(flushToDisk: true);
            }
            File.Move(beside, path, overwrite: true);
        }
        catch
        {
            File.Delete(beside);
            throw;
        }
    }

    public void Write(string name, string text) => Write(name, System.Text.Encoding.UTF8.GetBytes(text));

    public void Delete(string name) => File.Delete(Resolve(name));
}
