/*
 * Finds an island in the content library and writes its map data to the console as indented JSON.
 */
using System.Text.Encodings.Web;
using System.Text.Json;
using Cloudlift.Checks;
using Cloudlift.Engine.Assets;
using Cloudlift.Game.Map.Field;

namespace Cloudlift.Designer;

/// Prints an island as JSON.
static class ExportCommand
{
    static readonly JsonSerializerOptions Json = new() { WriteIndented = true, Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    public static void Run(string island)
    {
        var content = Folder.Content();
        var library = LibrarySources.Read(content);
        var names = library.GameLevels.EachItem.Select(level => level.Asset ?? "").ToArray();
        // Case is ignored in the request, but the library's spelling goes on, since it names the
        // file: for a level "Harbour", "harbour" reads map/Harbour.json.
        var name = Array.Find(names, name => name.Equals(island, StringComparison.OrdinalIgnoreCase))
            ?? throw new UsageException($"There is no island \"{island}\", only {string.Join(", ", names)}");
        Console.WriteLine(ExportHelper.GetMapData(name, GameLevelSettings.Parse(content.ReadText($"map/{name}.json"), name), library.Chests).ToJsonString(Json));
    }
}
