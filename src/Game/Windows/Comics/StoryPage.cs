using System.Numerics;
using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Library;
using Cloudlift.Game.Model;

namespace Cloudlift.Game.Windows;

/// A picture of the story. It fills windows of nearly its shape, with a little cut off. Where the shape is quite another one,
/// the same picture lies behind it, large and out of focus.
sealed class StoryPage : Component, ILateUpdated
{
    /// So much larger than the window it may be: 16:9 fills 16:10.
    const float MostCut = 10 / 9f + 0.002f;

    static readonly Material OutOfFocus = new("soft");

    [Inject] readonly IResourceManager resourceManager = null!;
    [Inject] readonly IGameLevel gameLevel = null!;
    [Inject] readonly LibGameLevels libGameLevels = null!;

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
    public Vector2 Size => picture is { Sprite: not null, NativeSize: var size } && Area.Of(Object).Size / size is var share
        ? size * Math.Min(Math.Max(share.X, share.Y), Math.Min(share.X, share.Y) * MostCut)
        : default;

    public float Opacity { set => group.Opacity = value; }
    public Sprite? Sprite { set => picture.Sprite = behind.Sprite = value; }

    /// One of the current episode's pictures; whoever asks for it disposes of it.
    public void Load(string image, Action<Resource<Sprite>> loaded) =>
        resourceManager.LoadComicsImage(image, libGameLevels[gameLevel.CurrentLevel]?.ChapterId ?? 1, loaded);

    void ILateUpdated.LateUpdate()
    {
        if (behind is not { Sprite: not null, NativeSize: var size })
            return;
        var share = Area.Of(Object).Size / size;
        (whole.Size, around.Size) = (Size, size * Math.Max(share.X, share.Y));
        far.Opacity = whole.Size == around.Size ? 0 : 1; // it would be covered
    }
}
