namespace Cloudlift.Engine.Entities;

/// A handle: the slot and how often the slot was used before. The default value is the null entity.
public readonly record struct Entity(int Index, int Version)
{
    public static readonly Entity Null = default;

    public bool IsNull => Version == 0;

    public override string ToString() => IsNull ? "Entity(null)" : $"Entity({Index}:{Version})";
}
