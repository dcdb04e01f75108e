using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Diagnostics;

namespace Cloudlift.Game.Library;

/// The design tables to play with: those that the server has sent, else those that came with the game.
/// Without a server there are no downloads, whatever was fetched before.
public sealed class LibraryDocument(ILibrary tables, ILibraryController library, LoadingHelper? downloads, Folder content)
{
    /// Where a server's tables lie below the player's data folder.
    public const string LibKey = "lib/lib.json.gz";

    const string Shipped = "lib/lib.json";

    public void Load()
    {
        if (!TryLoadDownloaded())
            library.LoadLibrary(ReadShipped());
    }

    /// Those that can't be played with are deleted: a game that is newer than when they came may ask for more.
    bool TryLoadDownloaded()
    {
        if (downloads?.Exists(LibKey) != true)
            return false;
        try
        {
            library.LoadLibrary(downloads.DecompressFromFile(LibKey));
            return Playable.WhatIsMissing(tables, content) is { } missing ? throw missing : true;
        }
        catch (Exception failure) when (failure is LibraryException or IOException or InvalidDataException or UnauthorizedAccessException)
        {
            Log.Error($"[Library] The server's design tables can't be used, those of the game are: {failure.Message}");
            if (failure is LibraryException or InvalidDataException)
                downloads.DeleteFile(LibKey);
            return false;
        }
    }

    byte[] ReadShipped()
    {
        try
        {
            return content.Read(Shipped);
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            throw new LibraryException("(document)", "",
                $"{content.Resolve(Shipped)}, which comes with the game, can't be read; install the game anew. {failure.Message}", failure);
        }
    }
}
