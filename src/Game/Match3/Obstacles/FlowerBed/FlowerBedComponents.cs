namespace Cloudlift.Game.Match3;

/// The bed on this cell has flowers to send.
public record struct SpawnBolideReadyComponent(VisualTags Tag);
