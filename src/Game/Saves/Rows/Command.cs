using static System.FormattableString;

namespace Cloudlift.Game.Saves.Rows;

/// A command that waits for the server. Never part of a save text.
[AutoKey]
public sealed class Command
{
    public int id { get; set; }
    public string? command { get; set; } // JSON

    public override string ToString() => Invariant($"[Server Command:] id = {id}, command = {Secrets.Hide(command ?? "")}");
}
