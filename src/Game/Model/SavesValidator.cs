using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Diagnostics;

namespace Cloudlift.Game.Model;

/// Notes in the log which build used the save last. So far no build had to remove an older one's save.
public static class SavesValidator
{
    const string Key = "buildTS";

    public static void DropInvalidSaves(Preferences preferences)
    {
        var build = typeof(SavesValidator).Module.ModuleVersionId.ToString();
        Log.Info($"[GAME INIT] prefTS '{preferences.GetText(Key)}' fileTS '{build}'");
        preferences.Set(Key, build);
        Log.Info("[GAME INIT] No saves were removed");
    }
}
