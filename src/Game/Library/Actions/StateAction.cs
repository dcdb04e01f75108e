namespace Cloudlift.Game.Library;

/// A scripted step of the story: a transaction by its name, and its parameters
/// (int, float, string, bool, object?[] or Dictionary&lt;string, object?&gt;).
public sealed record StateAction(string Name, IReadOnlyDictionary<string, object?> Params)
{
    /// Groups other actions under "actions", and may play a timeline with them
    /// ("animObject", "animTrack", and "mode": loop, hold or stop).
    public const string PartName = "part";
}
