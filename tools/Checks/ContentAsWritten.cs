using Cloudlift.Engine.Assets;

namespace Cloudlift.Checks;

/// The content as Linux sees it, which tells "Lamp" from "lamp" where Windows and macOS don't: what is right here is right everywhere.
sealed class ContentAsWritten(Folder content) : Folder(content.Root)
{
    readonly Dictionary<string, HashSet<string>> folders = [];
    readonly HashSet<(string Asked, string Written)> otherwise = [];

    /// Files that somebody asks for in other letters than theirs.
    public IEnumerable<Mistake> Otherwise => from name in otherwise
        select new Mistake(name.Written, 0, 0, $"this file is asked for as {name.Asked}: small and large letters count, so write both alike");

    public override bool Exists(string name)
    {
        if (!TryResolve(name, out var path) || Written(path) is not { } written)
            return false;
        if (written == path)
            return File.Exists(path);
        otherwise.Add((NameOf(path), NameOf(written)));
        return false;
    }

    string NameOf(string path) => Path.GetRelativePath(Root, path).Replace('\\', '/');

    /// The whole path in its own letters; null when nothing is called so in any.
    string? Written(string path)
    {
        if (path.Length <= Root.Length)
            return path;
        if (Written(Path.GetDirectoryName(path)!) is not { } folder)
            return null;
        if (!folders.TryGetValue(folder, out var names))
            folders[folder] = names = [.. Directory.Exists(folder) ? Directory.EnumerateFileSystemEntries(folder) : []];
        path = Path.Join(folder, Path.GetFileName(path));
        return names.Contains(path) ? path : names.FirstOrDefault(name => name.Equals(path, StringComparison.OrdinalIgnoreCase));
    }
}
