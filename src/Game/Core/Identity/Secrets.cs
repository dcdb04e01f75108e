using System.Text.RegularExpressions;

namespace Cloudlift.Game;

/// Keeps out of the log what travels between game and server about the player: whoever reads it can neither play in their
/// name nor recognise their computer.
public static partial class Secrets
{
    public static string Hide(string text) => Members().Replace(text, "$1\"...\"");

    [GeneratedRegex("""("(?:authKey|deviceId|androidId|advertisingId|adid|gpsAdid)"\s*:\s*)("(?:[^"\\]|\\.)*"?|[^,}\s]+)""", RegexOptions.IgnoreCase)]
    private static partial Regex Members();
}
