using System.Numerics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Mathematics;
using Cloudlift.Engine.Routines;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Map.Field;

namespace Cloudlift.Game.Map.Screen;

/// Brings places of the map into view: `yield return Wait.For(navigation.NavigateToTile(cell))`.
/// It is done at once when a window or a finger has the camera, or when the place is well in view already.
public sealed class CameraNavigation : Component
{
    /// So far from each edge something is well in view, as a share of the screen.
    const float Padding = 0.2f;

    [Inject] readonly CameraController cameraController = null!;
    [Inject] readonly MasterCameraController masterCameraController = null!;
    [Inject] readonly ExplorationFieldController field = null!;
    [Inject] readonly ExplorationSettings settings = null!;
    [Inject] readonly IMapPlaces places = null!;

    CameraMove? move;

    /// A direct move is on its way.
    public bool CameraMoving => move is { IsRunning: true, IsDirect: true };

    // ---- Asking for the camera

    /// Forced: also when the place is in view.
    public IEnumerator<Wait> NavigateToPosition(Vector2 position, bool force = false) => Navigate(position, force);
    public IEnumerator<Wait> NavigateToTile(MapCell cell) => Navigate(ExplorationTilePosition.CellCenterToWorld(cell));
    public IEnumerator<Wait> NavigateToMapObj(int mapObjectId) => Navigate(places.GetObjectPosition(mapObjectId));

    public IEnumerator<Wait> NavigateToEntryPoint(string uid)
    {
        if (field.GetEntryPoint(uid) is not { } entry)
        {
            Log.Error($"Entry point '{uid}' not found!");
            return Navigate(null);
        }
        return NavigateToTile(entry.IntPos);
    }

    /// Only when they are out of sight.
    public IEnumerator<Wait> NavigateToPlayer() => Navigate(PositionInScreen(places.PlayerPosition) ? null : places.PlayerPosition);

    IEnumerator<Wait> Navigate(Vector2? position, bool force = false)
    {
        if (position is not { } target || !masterCameraController.AddHandler(CameraHandlerType.Navigate, () => End(isForced: true)))
            yield break;
        if (!force && PositionInScreen(target, Padding))
            yield break;
        var flight = Start(target, null, isDirect: false);
        yield return Wait.While(() => flight.IsRunning);
    }

    // ---- Without asking. Still, a finger that pushes the map ends it, and so does a scene.

    public void JumpToPosition(Vector2 position) => cameraController.JumpToPosition(position);

    /// As near to where it looks now as this place allows to be well in view.
    public void JumpToSee(Vector2 position)
    {
        var (room, away) = (Camera.Main(Stage)!.ViewSize * (0.5f - Padding), position - cameraController.CameraPosition);
        JumpToPosition(cameraController.CameraPosition + away - Vector2.Clamp(away, -room, room));
    }

    /// Takes as long as the way is, when no time is given.
    public CameraMove MoveCamera(Vector2 target, float? seconds = null) => Start(target, seconds, isDirect: true);

    public void StopMoveCamera()
    {
        if (CameraMoving)
            End(isForced: false);
    }

    /// Inside the view, less so much of the screen at each edge.
    public bool PositionInScreen(Vector2 position, float padding = 0)
    {
        var view = Camera.Main(Stage)!.WorldRect;
        var away = Vector2.Abs(position - view.Centre) - view.Size * (0.5f - padding);
        return away is { X: <= 0, Y: <= 0 };
    }

    // ---- Flying

    CameraMove Start(Vector2 target, float? seconds, bool isDirect)
    {
        End(isForced: false);
        var started = move = new CameraMove(isDirect);
        started.Flight = Run(Fly(target, seconds ?? cameraController.GetMoveTime(target)));
        return started;
    }

    IEnumerator<Wait> Fly(Vector2 target, float seconds)
    {
        var start = cameraController.CameraPosition;
        for (var passed = 0f; passed < seconds; passed += Time.Delta)
        {
            if (cameraController.IsPushed || masterCameraController.CurrentHandlerType == CameraHandlerType.Scene)
            {
                End(isForced: true);
                yield break;
            }
            var share = Math.Clamp(settings.Camera.MoveSettings.CameraMoveCurve.Evaluate(passed / seconds), 0, 1);
            cameraController.JumpToPosition(Vector2.Lerp(start, target, share));
            yield return Wait.Frame;
        }
        cameraController.JumpToPosition(target);
        End(isForced: false);
    }

    void End(bool isForced)
    {
        if (move is not { IsRunning: true } ended)
            return;
        (ended.IsRunning, ended.IsForced) = (false, isForced);
        ended.Flight?.Stop();
        if (!ended.IsDirect)
            masterCameraController.RemoveHandler(CameraHandlerType.Navigate);
    }

    protected override void Destroyed() => End(isForced: true);
}

/// A flight of the camera, and how it ended: forced when somebody stronger cut it off.
public sealed class CameraMove(bool isDirect)
{
    public bool IsRunning { get; internal set; } = true;
    public bool IsForced { get; internal set; }

    internal bool IsDirect => isDirect;
    internal Routine? Flight { get; set; }
}
