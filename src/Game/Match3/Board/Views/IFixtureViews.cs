using System.Numerics;

namespace Cloudlift.Game.Match3;

/// What the level puts beside its places: it stays where it is, and no rule asks for it.
public enum Fixture { VaseCollector, InPort, OutPort }

public interface IFixtureViews
{
    /// Turned so that it shows the way things fall there.
    void Add(Fixture fixture, Vector3 position, Cell gravity) { }

    /// The picture that shimmers through a fresco's blocker; it moves with the blocker.
    void AddFrescoOption(Vector3 position, IItemView blocker) { }
}
