namespace Cloudlift.Game.Library;

/// Something in the sources that the game would trip over or silently ignore.
public sealed record LibraryMistake(string Table, string Record, string Field, string Reason)
{
    /// Worth a look, and may be meant so.
    public bool IsNote { get; init; }

    public override string ToString() => $"{Table}.json, {string.Join(", ", new[] { Record, Field }.Where(part => part.Length > 0))}: {Reason}";
}
