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

    /// What would be left if the game were killed now.
    public Storage AfterAKill()
    {
        var copy = new SaveFolder(open: false);
        copies.Add(copy);
        Directory.CreateDirectory(copy.Data.Resolve("saves"));
        foreach (var file in Directory.GetFiles(Data.Resolve("saves")))
            File.Copy(file, copy.Data.Resolve("saves/" + System.IO.Path.GetFileName(file)));
        return copy.Storage = new Storage(copy.Data, Program);
    }

    public void Dispose()
    {
        copies.ForEach(copy => copy.Dispose());
        Storage?.Dispose();
        Directory.Delete(Data.Root, recursive: true);
    }
}
