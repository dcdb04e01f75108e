using Cloudlift.Engine.Scene;

namespace Cloudlift.Engine.Interface;

/// Takes the colours from everything below it that can be seen, and gives them back.
public sealed class GrayScale : Component
{
    readonly List<Visual> found = [];

    /// From 0, as it is, to 1, all grey.
    public void GrayScaleRecursive(float effect)
    {
        found.Clear();
        foreach (var visual in Object.CollectBelow(found, includeInactive: false))
            visual.GreyFromAbove = Math.Clamp(effect, 0, 1);
    }
}
