using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Injection;
using Cloudlift.Game.Map.Field;

namespace Cloudlift.Game.Map;

/// Work for other threads while the start picture stands there: the map is what comes next.
public static class MapAhead
{
    /// What every island shows.
    public static readonly string[] Pictures = ["island", "interface", "items"];

    /// Any island will do.
    const string Level = "map/Letterfall.json";

    public static void Prepare(Container process)
    {
        process.Find<IDrawDevice>()?.Prepare(process.Get<Pictures>(), Pictures);
        Task.Run(() => LearnToRead(process.Get<AssetStore>().Content));
    }

    /// The first file of a kind takes fifty times as long as the next. The map reads them again, and says what is wrong with them.
    static void LearnToRead(Folder content)
    {
        try
        {
            MapFile.Parse<Dictionary<string, MapObjectState>>(content.ReadText("map/mapObjects.json"), "");
            GameLevelSettings.Parse(content.ReadText(Level), Level);
        }
        catch (Exception failure) when (failure is IOException or InvalidDataException) { }
    }
}
