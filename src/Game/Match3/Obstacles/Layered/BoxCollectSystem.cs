/*
 * Takes a layer off hit boxes through ObstacleBaseCollectSystem, hooks left empty.
 */
namespace Cloudlift.Game.Match3;

public sealed class BoxCollectSystem : ObstacleBaseCollectSystem<BoxItemComponent>;
