using System.Numerics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Routines;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Map.Field;

namespace Cloudlift.Game.Map.Timelines;

/// What somebody still carries when a scene ends: it goes with them, and out softly.
sealed class Keepsake(Sprite picture) : Component
{
    const float Seconds = 0.7f;

    readonly SpriteRenderer view = new(picture) { SortingOrder = MapOrder.Standing };

    public float Height { get; init; }
    public float Turn { get; init; }
    public Vector2 Size { get; init; }

    protected override void Created()
    {
        Object.Add(new SceneObject("Picture", view) { Position = new(0, Height, 0), Rotation = Turn, Scale = Size });
        Run(Go());
    }

    IEnumerator<Wait> Go()
    {
        for (; view.Opacity > 0; view.Opacity = Math.Max(0, view.Opacity - Time.Delta / Seconds))
            yield return Wait.Frame;
        Object.Destroy();
    }
}
