/*
 * Runs the shared spawn mark logic for vases, adding nothing.
 */
namespace Cloudlift.Game.Match3;

public sealed class DonutSpawnMarkSystem : SpawnMarkSystem<DonutItemComponent, DonutSpawnMark>;
