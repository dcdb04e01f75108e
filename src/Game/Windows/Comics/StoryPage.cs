using System.Numerics;
using Cloudlift.Engine.Animation;
using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Game.Windows;

/// A picture of the story. It fills windows of nearly its shape, with a little cut off. Where the shape is quite another one,
/// the same picture lies behind it, large and out of focus. As long as it is looked at it comes very slowly nearer,
/// but never cuts off who stands at its sides: one of them has a finger on her lips.
sealed class StoryPage : Component, ILateUpdated
{
    /// So much larger than the window it may be: 16:9 fills 16:10.
    const float MostCut = 10 / 9f + 0.002f;

    /// By this share, in so many seconds; then it rests.
    const float Nearer = 0.08f, Approach = 20;

    static readonly Material OutOfFocus = new("soft");

    [Inject] readonly IResourceManager resourceManager = null!;

    float seen;

    readonly Group group = new(), far = new();
    readonly Area whole = new(), around = new();
    readonly Picture picture = new() { TakesPointer = false }, behind = new() { Material = OutOfFocus, TakesPointer = false };

    public static SceneObject Build(out StoryPage page)
    {
        page = new();
        return new("Page", Area.Fill(), page.group, page,
            new SceneObject("Behind", page.around, page.far, page.behind), new SceneObject("Picture", page.whole, page.picture));
    }

    /// Of the picture itself, as it is shown.
    public Vector2 Size => Whole * Near;

    /// Where something in the picture is now, as seen from the middle of the page.
    /// <param name="share">of its width and height, from its middle</param>
    public Vector2 PlaceOf(Vector2 share) => share * Size + Middle;

    /// Its lower edge stays: what people hold in their hands is seen there.
    Vector2 Middle => new(0, (Near - 1) * Whole.Y / 2);

    float Near => Whole is { X: > 0 and var width }
        ? Math.Min(1 + Nearer * Ease.Out.Apply(seen / Approach), Area.Of(Object).Size.X * MostCut / width)
        : 1;

    Vector2 Whole
    {
        get
        {
            if (picture is not { Sprite: not null, NativeSize: var size })
                return default;
            var share = Area.Of(Object).Size / size;
            // A taller window that it can't fill shows it from side to side.
            return size * (share.Y > share.X * MostCut ? share.X : Math.Min(share.Y * MostCut, Math.Max(share.X, share.Y)));
        }
    }

    public float Opacity { set => group.Opacity = value; }

    public Sprite? Sprite
    {
        set
        {
            picture.Sprite = behind.Sprite = value;
            seen = 0;
        }
    }

    /// Whoever asks for it disposes of it.
    public void Load(string image, Action<Resource<Sprite>> loaded) => resourceManager.LoadComicsImage(image, loaded);

    void ILateUpdated.LateUpdate()
    {
        if (behind is not { Sprite: not null, NativeSize: var size })
            return;
        seen = Math.Min(seen + Time.UnscaledDelta, Approach);
        var share = Area.Of(Object).Size / size;
        (whole.Size, whole.Offset, around.Size) = (Size, Middle, size * Math.Max(share.X, share.Y));
        far.Opacity = Whole == around.Size ? 0 : 1; // it would be covered
    }
}
