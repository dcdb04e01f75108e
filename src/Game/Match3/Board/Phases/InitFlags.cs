using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// What the board waits for before it is shown: a tag for each step of building, in the order of registration.
/// Each step creates an entity with its tag when it is done.
public sealed class InitFlags
{
    readonly List<ComponentType> types = [];

    public IReadOnlyList<ComponentType> Types => types;

    /// Registering twice does nothing.
    public void AddToCollection<TFlag>()
    {
        if (!types.Contains(ComponentType.Of<TFlag>()))
            types.Add(ComponentType.Of<TFlag>());
    }
}
