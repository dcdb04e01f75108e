using Cloudlift.Engine.Assets;
using Cloudlift.Game.Library;
using Cloudlift.Game.Map.Field;

namespace Cloudlift.Checks;

/// The islands as the game reads them, for whoever holds something else against them. GameLevelCheck names those that can't be read.
static class Islands
{
    public static IEnumerable<(string File, GameLevelSettings Island)> Read(Folder content, ILibrary library)
    {
        foreach (var file in library.GameLevels.EachItem.Select(FileOf).Distinct().Where(content.Exists))
        {
            GameLevelSettings island;
            try { island = GameLevelSettings.Parse(content.ReadText(file), file); }
            catch (InvalidDataException) { continue; }
            yield return (file, island);
        }
    }

    public static string FileOf(GameLevel level) => $"map/{level.Asset}.json";
}
