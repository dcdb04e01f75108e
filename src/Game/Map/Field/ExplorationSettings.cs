using Cloudlift.Engine.Animation;
using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Diagnostics;

namespace Cloudlift.Game.Map.Field;

/// How the map feels, the same on every island: content/map/settings.json.
public sealed record ExplorationSettings
{
    public CameraSettings Camera { get; init; } = new();
    public DropSettings Drop { get; init; } = new();
    public GUIDropSettings GUIDrop { get; init; } = new();

    public const string File = "map/settings.json";

    /// A mistake leaves as an InvalidDataException that names its place.
    public static ExplorationSettings Parse(string text) => MapFile.Parse<ExplorationSettings>(text, File);

    /// A mistake in the file is named, and the map feels as it does without one.
    public static ExplorationSettings Read(Folder content)
    {
        try { return Parse(content.ReadText(File)); }
        catch (Exception failure) when (failure is IOException or InvalidDataException)
        {
            Log.Error($"[Map] {failure.Message}");
            return new();
        }
    }
}

public sealed record CameraSettings
{
    public CameraShakeSettings ShakeSettings { get; init; } = new();
    public CameraMoveSettings MoveSettings { get; init; } = new();
    public CameraZoomSettings ZoomSettings { get; init; } = new();
}

/// Speed in world units a second; a move never takes less or more time than the two bounds say.
public sealed record CameraMoveSettings
{
    public Curve CameraMoveCurve { get; init; } = new((0, 0), (1, 1));
    public float CameraSpeed { get; init => field = value.Within(0, 1000); } = 10;
    public float CameraMinTime { get; init => field = value.Within(0, 60); } = 0.3f;
    public float CameraMaxTime { get; init => field = value.Within(0, 60); } = 5;

    /// Seconds for a way, or for any other change with a speed of its own.
    public float TimeFor(float change, float speed) => speed == 0 ? CameraMinTime : Math.Min(Math.Max(change / speed, CameraMinTime), CameraMaxTime);
}

/// A zoom is half the height that the camera sees, in world units.
public sealed record CameraZoomSettings
{
    /// Of scripted zooms, and of the way back when the player has zoomed out too far.
    public Curve CameraZoomCurve { get; init; } = new((0, 0), (1, 1));
    public Curve CameraZoomFixCurve { get; init; } = new((0, 0), (1, 1));
    public float Min { get; init => field = value.Within(0.2f, 50); } = 2.4f;
    public float Max { get; init => field = value.Within(0.2f, 50); } = 4;

    /// For each pixel that two fingers move apart.
    public float ZoomSpeed { get; init => field = value.Within(0, 10); } = 0.01f;

    /// As far as one may zoom out while the fingers are down.
    public float MaxPinchZoom { get; init => field = value.Within(0.2f, 100); } = 100;
}

public sealed record CameraShakeSettings
{
    public Preset Low { get; init; } = new();
    public Preset Medium { get; init; } = new();
    public Preset High { get; init; } = new();

    /// Power in world units; the curve scales it over the shake's progress.
    public sealed record Preset
    {
        public float Power { get; init => field = value.Within(0, 10); } = 0.1f;
        public Curve ActivityOverTime { get; init; } = new((0, 1), (1, 0));
    }
}

/// How rewards fly out of things.
public sealed record DropSettings
{
    public DropParams RegularParams { get; init; } = new();
    public DropParams CollectionArtifactParams { get; init; } = new();
    public DropParams CollectionScrollParams { get; init; } = new();
}

/// Lengths in world units, times in seconds. What comes out falls around the thing and lies there for the delay.
/// In flight the forces are the shares of the way covered across and up, and the smooth factor is how much of what
/// is left it covers in a sixtieth of a second: all of them must be 1 after one second.
public sealed record DropParams
{
    /// At least so many come out in a second.
    public int MinRate { get; init => field = value.Within(1, 1000); } = 50;
    public float Radius { get; init => field = value.Within(0, 100); } = 0.9f;
    public float Height { get; init => field = value.Within(0, 100); } = 0.8f;
    public float DragDelay { get; init => field = value.Within(0, 60); } = 0.55f;
    public float QuestItemDragDelay { get; init => field = value.Within(0, 60); } = 0.5f;
    public Curve ForceX { get; init; } = new((0, 0), (0.75f, 1));
    public Curve ForceY { get; init; } = new((0, 0), (0.9f, 1));
    public Curve SmoothFactor { get; init; } = new((0, 0.08f), (1, 1));
}

/// How rewards burst out of windows.
public sealed record GUIDropSettings
{
    public GUIDropParams Collection { get; init; } = new();
    public GUIDropParams Craft { get; init; } = new() { DropRadius = 380 };
}

/// Lengths in units of the canvas, times in seconds. Curves run over each part of the way, from 0 to 1: sizes, and the
/// shares of the way to the counter that are covered across and up.
public sealed record GUIDropParams
{
    public float DropRadius { get; init; } = 440;

    /// Until all of them hang in the air, one after the other, so far apart in time.
    public float DropFlyTime { get; init => field = value.Within(0, 60); } = 0.8f;
    public float DeltaTimeBetweenDrop { get; init => field = value.Within(0, 60); } = 0.1f;

    /// Long enough to count them.
    public float ShowDropTime { get; init => field = value.Within(0, 60); } = 1.2f;
    public float TargetFlyTime { get; init => field = value.Within(0.01f, 60); } = 0.6f;
    public bool ShowValues { get; init; } = true;
    public float IconSize { get; init => field = value.Within(0, 10_000); } = 210;
    public Curve DropFlyScale { get; init; } = new((0, 0.2f), (1, 1, Ease.Overshoot));
    public Curve TargetFlyScale { get; init; } = new((0, 1), (0.2f, 1.15f), (1, 0.35f));
    public Curve ForceX { get; init; } = new((0, 0), (1, 1, Ease.In));
    public Curve ForceY { get; init; } = new((0, 0), (0.25f, -0.06f), (1, 1, Ease.In));
}
