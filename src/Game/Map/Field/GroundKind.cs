namespace Cloudlift.Game.Map.Field;

/// What a cell's ground is made of. Where nothing is said, there is sea.
public enum GroundKind { Water, Grass, Sand, Path, Square }
