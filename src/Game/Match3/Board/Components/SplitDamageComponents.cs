namespace Cloudlift.Game.Match3;

/// Default: any hit. Colour: only what stands for the hit's colour feels it.
public enum SplitDamageType { Default, Colour }

/// One hit on one cell. All hits of one source share its id, so that a target can take one hit a source.
public record struct SplitCollectComponent(Cell Position, int SourceId, float Delay, VisualTags Tag, SplitDamageType DmgType);
/// The hit lands in this frame.
public struct SplitCollectReadyComponent;
/// Feels such hits.
public struct SplitCollectTargetComponent;
