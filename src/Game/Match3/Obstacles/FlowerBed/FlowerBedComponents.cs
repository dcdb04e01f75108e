namespace Cloudlift.Game.Match3;

/// The bed on this cell has flowers to send.
public record struct SpawnBolideReadyComponent(VisualTags Tag);
public struct SpawnBolideProcessingComponent;

/// A flying flower: what it becomes, and where.
public record struct BolideDropComponent(VisualTags Tag, Cell Position);
public struct BolideDropArrivedComponent;
