using Cloudlift.Engine.Scene;

namespace Cloudlift.Engine.Assets;

/// Something that can be made any number of times: a window, an effect, an item's view.
/// Building gives a mere description; a stage or a pool brings it to life.
public sealed class Template(string address, Func<SceneObject> build)
{
    public string Address => address;

    public SceneObject Build() => build();

    public override string ToString() => address;
}
