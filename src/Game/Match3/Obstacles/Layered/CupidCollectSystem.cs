/*
 * Runs the shared layer loss for CupidItemComponent obstacles, without overrides.
 */
namespace Cloudlift.Game.Match3;

public sealed class CupidCollectSystem : ObstacleBaseCollectSystem<CupidItemComponent>;
