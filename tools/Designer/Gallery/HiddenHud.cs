using Cloudlift.Engine.Interface;
using Cloudlift.Game.Map;

namespace Cloudlift.Gallery;

/// Pages of the map show it without what stands around it.
static class HiddenHud
{
    /// Only out of sight: it goes on with its work.
    public static void HideHud(this LevelController level)
    {
        foreach (var canvas in level.Object.Child("Interface")?.CollectBelow<Canvas>() ?? [])
            canvas.Enabled = false;
    }
}
