using System.Globalization;
using System.Text.Json.Nodes;
using Cloudlift.Game.Model;

namespace Cloudlift.Game.Network;

/// A question to the server that is no part of the journal, as the text that travels.
public static class Batch
{
    /// All arguments travel as texts. "eventTs", the server's time in seconds, comes last.
    public static string CreateJsonString(CommandTimer clock, string name, params ReadOnlySpan<(string Name, object Value)> arguments)
    {
        var args = new JsonObject();
        foreach (var (key, value) in arguments)
            args[key] = Convert.ToString(value, CultureInfo.InvariantCulture);
        args["eventTs"] = (clock.GetRightTime() / 1000.0).ToString("G15", CultureInfo.InvariantCulture);
        return new JsonObject { ["calls"] = new JsonArray(new JsonObject { ["name"] = name, ["args"] = args }) }.ToJsonString();
    }
}
