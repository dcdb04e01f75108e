using Cloudlift.Engine.Animation;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;
using static Cloudlift.Game.Gui.Widgets;

namespace Cloudlift.Game.Session;

/// Planes bring a friend in this level: a few of them fly over the board and away.
public static class PlanesBoosterAnimation
{
    const int Planes = 3;
    const float Seconds = 1.1f, Apart = 0.16f, Size = 190;

    public static SceneObject Build()
    {
        var motion = new Animator();
        var layer = new SceneObject(nameof(PlanesBoosterAnimation), Area.Fill(), motion);
        var clip = new Clip("Fly");
        for (var i = 0; i < Planes; i++)
        {
            var plane = Icon("items/planeBooster", Size).At(Anchors.At(-0.15f, 0.35f + 0.14f * i));
            var (area, height, start) = (Area.Of(plane), 0.35f + 0.14f * i, Apart * i);
            // From beyond the left edge to beyond the right one, in a low bow.
            clip.Value(way => area.Anchors = Anchors.At(-0.15f + 1.3f * way, height + 0.16f * MathF.Sin(way * MathF.PI)),
                (0, 0), (start, 0), (start + Seconds, 1, Ease.Linear));
            layer.Add(plane);
        }
        motion.Layer().State("Fly", clip.AtEnd(layer.Destroy));
        return layer;
    }
}
