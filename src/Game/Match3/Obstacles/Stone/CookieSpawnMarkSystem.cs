/*
 * Runs the shared spawn mark logic for stones, adding nothing.
 */
namespace Cloudlift.Game.Match3;

public sealed class CookieSpawnMarkSystem : SpawnMarkSystem<CookieItemComponent, CookieSpawnMark>;
