using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Scene;
using Cloudlift.Gallery.Diagnostics;

namespace Cloudlift.Gallery.Pages;

/// The graph that F shows on any page, over a game that stumbles now and then.
sealed class FrameTimes : IGalleryPage
{
    public float SecondsToPicture => 4;

    public IEnumerable<SceneObject> Build()
    {
        yield return new("Camera", new Camera { Background = Color.Parse("#8fd3f4") });
        var frame = 0;
        yield return FpsStatisticController.Build(() => ++frame % 50 == 0 ? 0.045f : 0.016f + 0.001f * MathF.Sin(frame * 0.3f));
    }
}
