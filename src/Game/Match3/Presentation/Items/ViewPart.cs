using System.Numerics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Game.Match3;

/// A small picture on a view: a flower, a berry, a stone. It grows in and shrinks away, never just appears.
sealed class ViewPart : Component, IUpdated
{
    const float Seconds = 0.22f;

    readonly SpriteRenderer icon;
    float size = 1;
    bool shown = true;

    ViewPart(SpriteRenderer icon) => this.icon = icon;

    public static ViewPart AddTo(M3ViewController view, Vector2 position, int order, float scale = 1)
    {
        var icon = new SpriteRenderer { SortingOrder = order };
        var part = new ViewPart(icon) { Scale = scale };
        view.RootItem.Add(new SceneObject("Part", icon, part) { Position = new(position, 0), Scale = new(scale) });
        return part;
    }

    float Scale { get; init; }

    public Sprite? Sprite { get => icon.Sprite; set => icon.Sprite = value; }

    public bool IsShown
    {
        get => shown;
        set => shown = value;
    }

    /// Without growing or shrinking.
    public void ShowAtOnce(bool value)
    {
        shown = value;
        size = value ? 1 : 0;
        Object.Scale = new(size * Scale);
    }

    public void SetPaint(float opacity, Color fill, float grey) => (icon.Opacity, icon.Fill, icon.Grey) = (opacity, fill, grey);

    public void Update()
    {
        var wanted = shown ? 1 : 0;
        if (size == wanted)
            return;
        size = Math.Clamp(size + (shown ? 1 : -1) * Time.Delta / Seconds, 0, 1);
        Object.Scale = new(Scale * Engine.Animation.Easing.Apply(shown ? Engine.Animation.Ease.Overshoot : Engine.Animation.Ease.In, size));
    }
}
