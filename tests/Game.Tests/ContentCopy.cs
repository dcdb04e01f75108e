using Cloudlift.Engine.Assets;

namespace Cloudlift.Game.Tests;

/// All of the game's content in a new folder, to break something in it. Only the folders with that are copied, the others are links.
static class ContentCopy
{
    /// Enough of a picture to know its size: nothing is drawn here.
    const int Head = 1024;

    public static Folder With(string changed, Func<string, string> change)
    {
        var copy = Of(changed[..changed.IndexOf('/')]);
        copy.Write(changed, change(copy.ReadText(changed)));
        return copy;
    }

    public static Folder Of(params string[] own)
    {
        var content = Folder.Content();
        var copy = new Folder(Directory.CreateTempSubdirectory("content-").FullName);
        foreach (var folder in Directory.GetDirectories(content.Root).Select(path => Path.GetFileName(path)))
            // On Windows only administrators make links.
            if (!own.Contains(folder) && !OperatingSystem.IsWindows())
                Directory.CreateSymbolicLink(copy.Resolve(folder), content.Resolve(folder));
            else
                foreach (var file in Directory.GetFiles(content.Resolve(folder), "*", SearchOption.AllDirectories))
                    Copy(file, copy.Resolve(Path.GetRelativePath(content.Root, file)));
        return copy;
    }

    static void Copy(string file, string to)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(to)!);
        if (Path.GetExtension(file) is not ".png")
        {
            File.Copy(file, to);
            return;
        }
        using var picture = File.OpenRead(file);
        var head = new byte[Math.Min(Head, picture.Length)];
        picture.ReadExactly(head);
        File.WriteAllBytes(to, head);
    }
}
