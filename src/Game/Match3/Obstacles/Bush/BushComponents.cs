/*
 * Marks the parts of a bush through which BushCollectSystem counts hits.
 */
namespace Cloudlift.Game.Match3;

public struct BushFootComponent;
