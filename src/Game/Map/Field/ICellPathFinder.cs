using Cloudlift.Engine.Mathematics;

namespace Cloudlift.Game.Map.Field;

public interface ICellPathFinder
{
    /// None when no way leads from the start to any target over what is in the field. Strict: a target itself must be in it,
    /// otherwise the cells around it will do. Simple: it doesn't matter what can be seen on the screen.
    Queue<MapCell>? GetPath(MapCell start, IReadOnlyList<MapCell> targets, Func<MapCell, bool> field, int maxSteps, bool strict, bool simpleMode = false);
}
