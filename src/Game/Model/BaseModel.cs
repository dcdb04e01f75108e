namespace Cloudlift.Game.Model;

/// One concern of the player's state. Its life: the constructor makes its storages, Init loads them,
/// and only then its services and design tables are injected.
public abstract class BaseModel
{
    /// Loads the tables. A failure costs this object its state, and no other.
    public virtual void Init() { }

    /// Model objects of its own, which are initialised and injected with it.
    public virtual IEnumerable<BaseModel> Parts => [];
}
