using Cloudlift.Engine.Diagnostics;
using Cloudlift.Game.Saves;

namespace Cloudlift.Game.Library;

/// Lays the prepared states of the design tables into the player's folder as files, where testers find them.
public sealed class LibSavesController
{
    readonly IStorageWriter storageWriter;

    public LibSavesController(LibSaves libSaves, IStorageWriter storageWriter)
    {
        this.storageWriter = storageWriter;
        foreach (var save in libSaves.Saves)
            WriteSaveToBackup(save);
        libSaves.OnSaveAdded += WriteSaveToBackup;
    }

    /// A name may have come from the server: a bad one costs its own file.
    void WriteSaveToBackup(Save save)
    {
        try
        {
            storageWriter.SaveBackup(save.Name ?? "", save.Data);
        }
        catch (Exception failure) when (failure is ArgumentException or IOException or UnauthorizedAccessException)
        {
            Log.Error($"[Library] The prepared state {save.Id} has no file: {failure.Message}");
        }
    }
}
