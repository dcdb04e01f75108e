using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Entities;
using Cloudlift.Game.Match3;

namespace Cloudlift.Gallery.Diagnostics;

/// Tells in the log what something on the board is made of.
public static class EntityFormaterHelper
{
    public static void PrettyPrint(World world, Entity entity, string label) => Log.Info(string.Join(Environment.NewLine, world.TypesOf(entity)
        .Select(type => world.Inspect(entity, type) is PositionComponent place ? $"\t{type.Name} {place.Position}" : $"\t{type.Name}")
        .Prepend($"{world.Frame}. Entity ({entity.Index} {entity.Version}): {label}")));
}
