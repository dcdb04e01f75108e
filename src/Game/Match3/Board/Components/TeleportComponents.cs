namespace Cloudlift.Game.Match3;

// On the teleport's own entities, and on the places under them once the level is built.

public record struct TelePortInComponent(int TeleportId);
public record struct TelePortOutComponent(int TeleportId);

/// The teleports of the level exist.
public struct PresetTeleportsInited;
/// Has come out and is growing back to full size.
public struct ItemTeleporting;
