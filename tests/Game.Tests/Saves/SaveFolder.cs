using Cloudlift.Engine.Assets;
using Cloudlift.Game.Saves;

namespace Cloudlift.Game.Tests;

/// A player's data folder with an open save in it.
public sealed class SaveFolder : IDisposable
{
    public static readonly Folder Program = new(AppContext.BaseDirectory);

    readonly List<SaveFolder> copies = [];

    public SaveFolder(bool open = true)
    {
        if (open)
            Storage = new Storage(Data, Program);
    }

    public Folder Data { get; } = new(Directory.CreateTempSubdirectory("cloudlift-save").FullName);
    public Storage Storage { get; private set; } = null!;
    public string Path => Data.Resolve("saves/DataStorage.bytes.db");

    /// Quits the game as a player does, and starts it again.
    public Storage Restart()
    {
        new ChangeSaver(Storage).Dispose();
        return Storage = new Storage(Data, Program);
    }

    /// Ends a game as if it were killed: what is on the disk in the middle of a frame is all that its folder keeps.
    public static void Kill(IDisposable game, Folder data)
    {
        var saves = data.Resolve("saves");
        var left = saves + "-left";
        Copy(saves, left);
        game.Dispose();
        Directory.Delete(saves, recursive: true);
        Directory.Move(left, saves);
    }

    static void Copy(string saves, string to)
    {
        Directory.CreateDirectory(to);
        foreach (var file in Directory.GetFiles(saves))
            File.Copy(file, System.IO.Path.Combine(to, System.IO.Path.GetFileName(file)));
    }

    /// What would be left if the game were killed now.
    public Storage AfterAKill()
    {
        var copy = new SaveFolder(open: false);
        copies.Add(copy);
        Copy(Data.Resolve("saves"), copy.Data.Resolve("saves"));
        return copy.Storage = new Storage(copy.Data, Program);
    }

    public void Dispose()
    {
        copies.ForEach(copy => copy.Dispose());
        Storage?.Dispose();
        Directory.Delete(Data.Root, recursive: true);
    }
}
