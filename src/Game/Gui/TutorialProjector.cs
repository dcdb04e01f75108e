using System.Numerics;
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Input;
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

    void Hide();

    /// Dusk everywhere.
    void Block();
}

/// Dusk over everything but a spot. Fills the canvas it is on.
public sealed class TutorialProjector : Component, ITutorialProjector, IInstaller, ILateUpdated
{
    const int MaskSize = 64, Corner = 24;

    readonly Material shade = new("spotlight");
    readonly Patch tint;
    readonly float strength;
    readonly Dictionary<ProjectorType, Texture> masks = [];

    SceneObject? target;
    TouchShape? touched;
    ProjectorType type;
    ProjectorCorrection correction;
    Rect seen;
    Vector2 seenCanvas;

    TutorialProjector(float strength) => (this.strength, tint) = (strength, new Patch { Material = shade, TakesPointer = false, Color = Color.Clear });

    public static SceneObject Build(float strength = 0.4f)
    {
        var projector = new TutorialProjector(strength);
        return new(nameof(TutorialProjector), Area.Fill(), projector.tint, projector);
    }

    /// What is lit now, in canvas units from the middle.
    public Rect Spot { get; private set; }

    public void Install(Container container) => container.Bind<ITutorialProjector>(this);

    public void Projector(ProjectorType type, SceneObject target, ProjectorCorrection correction = default)
    {
        (this.target, this.type, this.correction) = (target, type, correction);
        touched = target.GetBelow<TouchShape>();
        if (touched is null && target.Get<Area>() is null)
            Log.Error($"[Spotlight] {target} has neither a touch shape nor a place in the interface");
        Follow();
    }

    public void SpriteProjector(ProjectorType type, Rect place, ProjectorCorrection correction = default)
    {
        target = null;
        this.type = type;
        Light(new(place.X - correction.Left, place.Y - correction.Down, place.Width + correction.Left + correction.Right, place.Height + correction.Up + correction.Down));
    }

    public void Hide() => (tint.Color, target) = (Color.Clear, null);

    public void Block()
    {
        target = null;
        Light(default);
    }

    /// Things move, cameras too, and windows change their size.
    void ILateUpdated.LateUpdate()
    {
        if (target is { IsAlive: true } && (PlaceOf(target) != seen || Canvas.Size != seenCanvas))
            Follow();
        else if (target is null && tint.Color.A > 0 && Canvas.Size != seenCanvas)
            Light(Spot);
    }

    protected override void Destroyed()
    {
        foreach (var mask in masks.Values)
            mask.Dispose();
    }

    Area Canvas => Area.Of(Object);

    void Follow()
    {
        (seen, seenCanvas) = (PlaceOf(target!), Canvas.Size);
        // As much larger as lets a circle pass through the corners.
        var around = seen.Size * (seen.Size.Length() / Math.Max(1, Math.Max(seen.Width, seen.Height)));
        var (follows, spot) = (target, Rect.Around(seen.Centre, around));
        SpriteProjector(type, spot, correction);
        target = follows;
    }

    Rect PlaceOf(SceneObject o)
    {
        var pixels = touched is { IsAlive: true } && Camera.Main(Stage) is { } camera ? Rect.Between(camera.WorldToScreen(touched.Bounds.Min), camera.WorldToScreen(touched.Bounds.Max))
            : o.Get<Area>()?.ScreenBounds ?? default;
        return Rect.Between(Canvas.FromScreen(pixels.Min), Canvas.FromScreen(pixels.Max));
    }

    void Light(Rect spot)
    {
        (Spot, seenCanvas) = (spot, Canvas.Size);
        tint.Color = Style.Dusk.WithAlpha(strength);
        var screen = Canvas.Rect;
        var isLit = spot is { Width: > 0, Height: > 0 } && type != ProjectorType.None;
        // Without a hole there is no mask to stretch.
        shade.Set("_MaskTex_ST", isLit ? new Vector4(screen.Size / spot.Size, (screen.X - spot.X) / spot.Width, (screen.Y - spot.Y) / spot.Height) : Vector4.Zero);
        if (!isLit)
            return;
        shade.Set("_MaskTex", Mask());
        shade.Set("_MaskTex_SliceX", Slice(spot.Width));
        shade.Set("_MaskTex_SliceY", Slice(spot.Height));
    }

    /// Round corners keep their size.
    Vector4 Slice(float length) => type == ProjectorType.RoundedRect ? new(Corner / (float)MaskSize, Corner / (float)MaskSize, Math.Max(length, 2 * Corner) / MaskSize, 1) : Vector4.Zero;

    Texture Mask()
    {
        if (masks.TryGetValue(type, out var known))
            return known;
        var size = type == ProjectorType.Circle ? 8 * MaskSize : MaskSize;
        var round = type switch { ProjectorType.Circle => size / 2f, ProjectorType.RoundedRect => Corner, _ => 0 };
        var mask = masks[type] = Texture.FromPixels($"{type} spot", size, size);
        for (var y = 0; y < size; y++)
            for (var x = 0; x < size; x++)
            {
                var beyond = Vector2.Max(Vector2.Abs(new Vector2(x, y) - new Vector2((size - 1) / 2f)) - new Vector2(size / 2f - round), Vector2.Zero);
                mask.Pixels![(y * size + x) * 4 + 3] = round == 0 ? (byte)255 : (byte)(255 * Math.Clamp(round - beyond.Length(), 0, 1));
            }
        return mask;
    }
}
