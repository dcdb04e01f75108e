using Cloudlift.Engine.Injection;

namespace Cloudlift.Game.Model;

/// One concern of the player's state. Its life: the constructor makes its storages, Init loads them,
/// and only then its services and design tables are injected.
public abstract class BaseModel
{
    public virtual void Init() { }

    /// Hands model objects of its own on to the container.
    public virtual void Inject(Container container) { }
}
