using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Injection;

namespace Cloudlift.Game.Map;

/// Work for other threads while the window opens and the start picture stands there: the map is what comes next.
public static class MapAhead
{
    /// What every island shows.
    public static readonly string[] Pictures = ["clouds", "island", "interface", "items", "quests"];

    public static void Prepare(Container process) => process.Find<IDrawDevice>()?.Prepare(process.Get<Pictures>(), Pictures);
}
