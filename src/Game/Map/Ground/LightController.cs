using System.Numerics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Mathematics;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Library;
using Cloudlift.Game.Map.Field;
using Cloudlift.Game.Model;

namespace Cloudlift.Game.Map.Ground;

/// The light over a game level. By day the sun stands in the upper left. In the dark everything takes the colour of the shadow,
/// but for what lamps shine on: they are drawn into a picture of their own, which then darkens the rest.
public sealed class LightController(GameLevelSettings settings) : Component, ILateUpdated
{
    /// Lights are soft: so much smaller is their picture than the screen.
    const int Coarseness = 4;

    /// Drawn into the picture of lights, and nowhere else.
    public static readonly LayerMask Lights = new(1u << 29);

    static readonly Color dusk = Color.Parse("#ffab8c"), moonrise = Color.Parse("#c2a0ea");
    static readonly Color inAir = Color.Parse("#ffa648"), onThings = Color.Parse("#ffd595");

    [Inject] readonly Pictures pictures = null!;
    [Inject(Optional = true)] readonly IAllMapObjectsGlobal? things = null;

    readonly OrthographicBillboard sky = new() { SortingOrder = MapOrder.Night, Material = new Material("picture") { Blend = Blend.Multiply } };
    readonly Sun sunrise = new() { SortingOrder = MapOrder.Sky }, sunset = new() { SortingOrder = MapOrder.Night };
    readonly OrthographicBillboard dark = new() { SortingOrder = MapOrder.Sky, SeenBy = Lights };
    LightingConfig current = settings.Light;
    (Rect View, LightingConfig Light) last;
    RenderTexture? lights;

    /// Lamps are lit.
    public event Action<bool>? OnChanged;

    public bool IsEnabled => current.IsEnabled;
    public LightingConfig GetCurrentConfig() => current;

    /// As far as the story has come, when no scene has a light of its own.
    public LightingConfig Usual => settings.LightAfter.LastOrDefault(HasCome) is { } step ? settings.Light with { ShadowColor = step.ShadowColor } : settings.Light;

    bool HasCome(GameLevelSettings.LightStep step) =>
        things?[MapItemType.QuestItem]?.TryGetByLibId((int)step.Thing, out var thing) == true && (thing.IsDeleted || thing.State >= step.State);

    public void SetConfig(LightingConfig config)
    {
        current = config;
        Darken(config);
        sky.Enabled = config.IsEnabled;
        sunrise.Light = config.IsEnabled || settings.Look.Sky is not [var a, var b, var c, var d] ? null : new(a, b, c, d);
        if (!config.IsEnabled)
            Forget();
        OnChanged?.Invoke(config.IsEnabled);
    }

    /// A scene changes the colour of the dark, frame by frame.
    public void SetShadow(Color shadow)
    {
        if (current.IsEnabled && current.ShadowColor != shadow)
            Darken(current = current with { ShadowColor = shadow });
    }

    void Darken(LightingConfig config)
    {
        var shadow = config.ShadowColor;
        dark.SetCorners(Color.Lerp(shadow, dusk, 0.55f), Color.Lerp(shadow, moonrise, 0.3f), shadow, Color.Lerp(shadow, Color.Black, 0.14f));
    }

    /// What belongs to a thing that shines in the dark: its lit windows or flames, and the light that they throw. A part of the thing.
    public SceneObject Lamp(Sprite lamps)
    {
        var bounds = lamps.Bounds;
        var reach = Math.Clamp(bounds.Width, 0.9f, 1.9f);
        var lamp = new SceneObject("Lamps",
            new SceneObject("Lit", new SpriteRenderer(lamps) { SortingOrder = MapOrder.Standing }) { Position = new(0, 0, -0.0005f) },
            new SceneObject("Light", new SpriteRenderer(lamps) { SeenBy = Lights, Fill = Color.White }),
            Glow(Lights, default, new(reach * 2.2f, reach * 1.35f), 1), Glow(Lights, new(bounds.Centre.X, bounds.Top * 0.72f), new(reach * 0.95f), 0.75f),
            Glow(LayerMask.Default, new(bounds.Centre.X, bounds.Top * 0.72f), new(reach * 0.8f), 0.3f));
        lamp.Add(new Lit(this));
        return lamp;
    }

    /// In the air it is added to what lies behind; what it falls on takes its colour instead of the dark's.
    SceneObject Glow(LayerMask seenBy, Vector2 place, Vector2 size, float strength)
    {
        var isInAir = seenBy != Lights;
        var glow = new SpriteRenderer(pictures["effects/glow"])
            { SeenBy = seenBy, SortingOrder = MapOrder.Night + 1, Glow = isInAir ? 1 : 0, Tint = isInAir ? inAir : onThings, Opacity = strength };
        return new("Glow", glow) { Position = new(place, 0), Scale = size };
    }

    protected override void Created()
    {
        sky.SetCorners(Color.White, Color.White, Color.White, Color.White);
        Object.Add(new SceneObject("Sky", sky));
        Object.Add(new SceneObject("Sunrise", sunrise));
        Object.Add(new SceneObject("Sunset", sunset));
        Object.Add(new SceneObject("Dark", dark));
        SetConfig(Usual);
    }

    protected override void Destroyed() => Forget();

    void ILateUpdated.LateUpdate()
    {
        if (!IsEnabled || Camera.Main(Stage) is not { } camera)
            return;
        var (width, height) = (Math.Max(1, (int)camera.TargetSize.X / Coarseness), Math.Max(1, (int)camera.TargetSize.Y / Coarseness));
        if (lights is null || lights.Width != width || lights.Height != height)
        {
            Forget();
            sky.Texture = lights = new RenderTexture("Lights", width, height);
        }
        // The whole view is new whenever a light is, so they go in steps too. With the camera they go at once.
        else if ((camera.WorldRect, current) == last && !Ambience.Steps(Time))
            return;
        last = (camera.WorldRect, current);
        camera.Render(lights, Lights, background: current.ShadowColor);
    }

    void Forget()
    {
        sky.Texture = null;
        lights?.Dispose();
        lights = null;
    }

    /// What is drawn after it stands in this light, or in none.
    sealed class Sun : Drawable
    {
        public Daylight? Light { get; set; }

        protected override void Draw(DrawList list) => list.Light = Light;
    }

    /// On while it is dark. Every light breathes a little.
    sealed class Lit(LightController light) : Component, IUpdated
    {
        const float Least = 0.8f, Most = 1.2f, HalfBreath = 5;

        readonly List<(SceneObject Part, Vector2 Size)> glows = [];

        protected override void Created()
        {
            foreach (var part in Object.Children)
                if (part.Name == "Glow")
                    glows.Add((part, part.Scale));
            light.OnChanged += Follow;
            Follow(light.IsEnabled);
        }

        protected override void Destroyed() => light.OnChanged -= Follow;

        void Follow(bool isDark)
        {
            foreach (var part in Object.Children)
                part.Active = isDark;
        }

        void IUpdated.Update()
        {
            if (!light.IsEnabled)
                return;
            var breath = 1 - Math.Abs(Ambience.Slow(Time) / HalfBreath % 2 - 1);
            foreach (var (part, size) in glows)
                part.Scale = size * (Least + (Most - Least) * breath);
        }
    }
}
