using System.Numerics;
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Mathematics;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Game.Gui;

public enum ProjectorType { None, Circle, Quad, RoundedRect }

/// By how much a spot is larger than what it lights, in canvas units.
public readonly record struct ProjectorCorrection(float Up = 0, float Down = 0, float Left = 0, float Right = 0);

public interface ITutorialProjector
{
    /// Lights a thing of the map or of the interface, and follows it. The spot reaches around its corners.
    void Projector(ProjectorType type, SceneObject target, ProjectorCorrection correction = default);

    /// Lights exactly this place of the canvas, counted from its middle.
    void SpriteProjector(ProjectorType type, Rect place, ProjectorCorrection correction = default);

    /// Lights places of the world together, such as some cells of the board: the light keeps their outline.
    void Figure(params ReadOnlySpan<Rect> places);

    void Hide();

    /// Dusk everywhere.
    void Block();
}

/// Dusk over everything but a spot. Fills the canvas it is on.
public sealed class TutorialProjector : Component, ITutorialProjector, IInstaller, ILateUpdated
{
    const float FadeSeconds = 0.3f;

    readonly Material shade = new("spotlight");
    readonly Patch tint;
    readonly float strength;
    readonly bool isSoft;
    readonly Dictionary<ProjectorType, SpotMask> masks = [];

    SceneObject? target;
    TouchShape? touched;
    /// What the figure covers of the world.
    Rect? figure;
    SpotMask? figureMask;
    ProjectorType type;
    ProjectorCorrection correction;
    Rect seen;
    Vector2 seenCanvas;
    bool isOn;

    TutorialProjector(float strength, bool isSoft) =>
        (this.strength, this.isSoft, tint) = (strength, isSoft, new Patch { Material = shade, TakesPointer = false, Color = Color.Clear });

    /// <param name="isSoft">the light has a soft edge, and the dusk falls slowly: for lessons</param>
    public static SceneObject Build(float strength = 0.4f, bool isSoft = false)
    {
        var projector = new TutorialProjector(strength, isSoft);
        return new(nameof(TutorialProjector), Area.Fill(), projector.tint, projector);
    }

    /// What is lit now, in canvas units from the middle. Of no size when nothing is.
    public Rect Spot { get; private set; }

    public void Install(Container container) => container.Bind<ITutorialProjector>(this);

    public void Projector(ProjectorType type, SceneObject target, ProjectorCorrection correction = default)
    {
        (this.target, this.type, this.correction, figure) = (target, type, correction, null);
        touched = target.GetBelow<TouchShape>();
        if (touched is null && target.Get<Area>() is null)
            Log.Error($"[Spotlight] {target} has neither a touch shape nor a place in the interface");
        Follow();
    }

    public void SpriteProjector(ProjectorType type, Rect place, ProjectorCorrection correction = default)
    {
        Forget();
        Light(type, Corrected(place, correction));
    }

    public void Figure(params ReadOnlySpan<Rect> places)
    {
        Forget();
        figureMask?.Dispose();
        figureMask = SpotMask.Figure(places, out var all);
        figure = all;
        Follow();
    }

    public void Hide()
    {
        Forget();
        isOn = false;
        if (!isSoft)
            tint.Color = Color.Clear;
    }

    public void Block()
    {
        Forget();
        Light(ProjectorType.None, default);
    }

    /// Things move, cameras too, and windows change their size.
    void ILateUpdated.LateUpdate()
    {
        if (tint.Color.A != (isOn ? strength : 0))
            tint.Color = Style.Dusk.WithAlpha(Math.Clamp(tint.Color.A + (isOn ? 1 : -1) * strength * Time.UnscaledDelta / FadeSeconds, 0, strength));
        if (!isOn)
            return;
        if (target is { IsAlive: true } || figure is not null)
        {
            if (PlaceOfTarget() != seen || Canvas.Size != seenCanvas)
                Follow();
        }
        else if (Canvas.Size != seenCanvas)
            Light(type, Spot);
    }

    protected override void Destroyed()
    {
        foreach (var mask in masks.Values)
            mask.Dispose();
        figureMask?.Dispose();
    }

    Area Canvas => Area.Of(Object);

    void Forget() => (target, figure) = (null, null);

    void Follow()
    {
        (seen, seenCanvas) = (PlaceOfTarget(), Canvas.Size);
        if (figure is not null)
            Light(type, seen);
        else // As much larger as lets a circle pass through the corners.
            Light(type, Corrected(Rect.Around(seen.Centre, seen.Size * (seen.Size.Length() / Math.Max(1, Math.Max(seen.Width, seen.Height)))), correction));
    }

    static Rect Corrected(Rect place, ProjectorCorrection by) =>
        new(place.X - by.Left, place.Y - by.Down, place.Width + by.Left + by.Right, place.Height + by.Up + by.Down);

    Rect PlaceOfTarget()
    {
        if (figure is { } places)
            return PlaceOf(places);
        return touched is { IsAlive: true } ? PlaceOf(touched.Bounds) : FromScreen(target?.Get<Area>()?.ScreenBounds ?? default);
    }

    /// Where something of the world is seen, in canvas units from the middle.
    public Rect PlaceOf(Rect world) =>
        Camera.Main(Stage) is { } camera ? FromScreen(Rect.Between(camera.WorldToScreen(world.Min), camera.WorldToScreen(world.Max))) : default;

    /// The same for a part of the interface, on whichever canvas.
    public Rect PlaceOf(Area part) => FromScreen(part.ScreenBounds);

    Rect FromScreen(Rect pixels) => Rect.Between(Canvas.FromScreen(pixels.Min), Canvas.FromScreen(pixels.Max));

    void Light(ProjectorType type, Rect spot)
    {
        (this.type, Spot, seenCanvas, isOn) = (type, spot, Canvas.Size, true);
        if (!isSoft)
            tint.Color = Style.Dusk.WithAlpha(strength);
        var mask = spot is not { Width: > 0, Height: > 0 } ? null : figure is not null ? figureMask : type == ProjectorType.None ? null : MaskOf(type);
        // Without a hole there is no mask to stretch.
        if (mask is null)
        {
            shade.Set("_MaskTex_ST", Vector4.Zero);
            return;
        }
        var (screen, lit) = (Canvas.Rect, mask.Around(spot));
        shade.Set("_MaskTex_ST", new Vector4(screen.Size / lit.Size, (screen.X - lit.X) / lit.Width, (screen.Y - lit.Y) / lit.Height));
        shade.Set("_MaskTex", mask.Texture);
        shade.Set("_MaskTex_SliceX", mask.Slice(lit.Width));
        shade.Set("_MaskTex_SliceY", mask.Slice(lit.Height));
    }

    SpotMask MaskOf(ProjectorType type) => masks.TryGetValue(type, out var known) ? known : masks[type] = SpotMask.Of(type, isSoft);
}
