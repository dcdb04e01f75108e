using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Model;

namespace Cloudlift.Game.Match3;

/// The land behind the board, another one in each episode. It fills the camera's view in any window, and clouds wander over it.
public sealed class Match3GUIBackground : Component, ILateUpdated
{
    /// Shown where a narrow window shows more than the picture has.
    public static readonly Color Sky = Color.Parse("#8cd3ff");

    /// Over everything, when the player has turned the light out.
    static readonly Color Night = Color.Parse("#6f7fc4");

    /// Places and speeds are shares of the view, a second; near clouds are larger and faster.
    static readonly (string Picture, float X, float Y, float Size, float Speed)[] Clouds =
    [
        ("effects/cloud_1", 0.1f, 0.9f, 0.8f, 0.004f), ("effects/cloud_2", 0.5f, 0.97f, 0.6f, 0.0028f), ("effects/cloud_3", 0.85f, 0.72f, 0.95f, 0.0055f),
    ];

    [Inject] readonly IResourceManager resourceManager = null!;
    [Inject] readonly Pictures pictures = null!;
    [Inject(Optional = true)] readonly IChapter? chapter = null;
    [Inject(Optional = true)] readonly ILevelSession? session = null;

    readonly SpriteRenderer image = new() { SortingOrder = BoardOrder.Sky };

    /// Lamps, moon and stars shine on in the dark tone, where the land has any.
    readonly SpriteRenderer lights = new() { SortingOrder = BoardOrder.Sky, Glow = 1, Enabled = false };
    readonly SceneObject[] clouds = new SceneObject[Clouds.Length];
    Camera camera = null!;
    float night; // how far it has come, from 0 to 1

    protected override void Created()
    {
        camera = Camera.Main(Stage) ?? throw new InvalidOperationException("The background needs a camera");
        Object.Add(image);
        Object.Add(new SceneObject("Lights", lights) { Position = new(0, 0, -0.01f) });
        for (var i = 0; i < clouds.Length; i++)
            Object.Parent!.Add(clouds[i] = new SceneObject("Cloud",
                new SpriteRenderer(pictures[Clouds[i].Picture]) { SortingOrder = BoardOrder.Sky + 1, Opacity = 0.75f })
            {
                Scale = new(Clouds[i].Size),
            });
    }

    protected override void Started()
    {
        var episode = chapter?.CurrentChapter ?? 1;
        resourceManager.LoadMatch3Background(episode, land =>
        {
            using (land)
                image.Sprite = land;
        });
        if (image.Sprite is { } shown && pictures.Find($"{ResourceManager.NameOfBackground(episode)}_lights") is { } shining)
        {
            lights.Sprite = shining;
            lights.Object.Scale = new(shown.Size.X / shining.Size.X);
        }
        Shine(Wanted);
    }

    int Wanted => session?.SkinTone == SkinTone.Dark ? 1 : 0;

    void Shine(float now)
    {
        image.Tint = Color.Lerp(Color.White, Night, night = now);
        foreach (var cloud in clouds)
            cloud.Need<SpriteRenderer>().Tint = image.Tint;
        (lights.Enabled, lights.Opacity) = (now > 0 && lights.Sprite != null, now);
    }

    public void LateUpdate()
    {
        if (night != Wanted)
            Shine(Math.Clamp(Wanted, night - Time.UnscaledDelta / JoinedGround.Dusk, night + Time.UnscaledDelta / JoinedGround.Dusk));
        var view = camera.WorldRect;
        if (image.Sprite is { } sprite)
        {
            // The ground stays at the lower edge; what is too wide or too high is cut off.
            var scale = Math.Max(view.Width / sprite.Size.X, view.Height / sprite.Size.Y);
            Object.Scale = new(scale);
            Object.Position = new(view.Centre.X, view.Y + sprite.Size.Y * scale / 2, 0);
        }
        // All take their small steps together, and the picture rests in between.
        var now = Math.Floor(Time.UnscaledNow * 8) / 8;
        for (var i = 0; i < clouds.Length; i++)
        {
            var (_, x, y, size, speed) = Clouds[i];
            // A little beyond both sides, so that none appears or goes in view.
            var way = (float)((x + speed * now) % 1);
            clouds[i].Position = new(camera.OnWholePixel(new(view.Centre.X + (way - 0.5f) * (view.Width + 2.5f * size), view.Y + y * view.Height)), 0);
        }
    }
}
