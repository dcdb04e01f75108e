using System.Numerics;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Engine.Assets;

/// Something that can be made any number of times: a window, an effect, an item's view.
/// Building gives a mere description; a stage or a pool brings it to life.
public sealed class Prefab(string address, Func<SceneObject> build)
{
    (Vector3 Position, float Rotation)? place;

    public string Address => address;

    /// Where its instances stand unless they are put elsewhere.
    public (Vector3 Position, float Rotation) Place
    {
        get
        {
            if (place is null)
                Build();
            return place!.Value;
        }
    }

    public SceneObject Build()
    {
        var built = build();
        place ??= (built.Position, built.Rotation);
        return built;
    }

    public override string ToString() => address;
}
