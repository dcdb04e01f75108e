using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Game;

/// A place on the map where the player's characters arrive.
public interface IEntryPoint { string UID { get; } }

public static class EntryPointHelper
{
    public static IEntryPoint? GetEntryPoint(this Stage stage, string uid)
    {
        var all = stage.FindAll<IEntryPoint>();
        if (all.Count == 0)
            Log.Error("[EntryPointHelper] No any entry points on scene");
        return all.Find(e => e.UID == uid);
    }
}
