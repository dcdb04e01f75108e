/*
 * Runs the shared layer loss for CookieItemComponent entities, unchanged.
 */
namespace Cloudlift.Game.Match3;

public sealed class CookieCollectSystem : ObstacleBaseCollectSystem<CookieItemComponent>;
