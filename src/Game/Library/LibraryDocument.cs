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

    bool TryLoadDownloaded()
    {
        if (downloads?.Exists(LibKey) != true)
            return false;
        try
        {
            library.LoadLibrary(downloads.DecompressFromFile(LibKey));
            // Read without complaint, they would still lock the player out.
            return tables.Missions.Count > 0 && tables.GameLevels.GetMainLevelForChapter(tables.Chapter.EpisodesOrder.FirstOrDefault()) > 0
                ? true : throw new LibraryException("mission, gameLevels", "", "there is nothing to play");
        }
        catch (Exception failure) when (failure is LibraryException or IOException or InvalidDataException or UnauthorizedAccessException)
        {
            Log.Error($"[Library] The server's design tables can't be used, those of the game are: {failure.Message}");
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
            throw new LibraryException("(document)", "", $"{content.Resolve(Shipped)}, which comes with the game, can't be read; install the game anew. {failure.Message}", failure);
        }
    }
}
