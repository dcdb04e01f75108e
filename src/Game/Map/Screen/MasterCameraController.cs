namespace Cloudlift.Game.Map.Screen;

/// Who may move the camera: a lower number before a higher one.
public enum CameraHandlerType { Scene, DialogGui, TouchCamera, Navigate, None }

/// The camera has one owner: scenes look where they want, windows keep it still, a finger takes it from a flight, and nobody flies while a finger is down.
public sealed class MasterCameraController
{
    Action? stopMoveCamera;

    /// Whoever had it has let it go.
    public event Action? OnCameraMoveFinished;

    public CameraHandlerType CurrentHandlerType { get; private set; } = CameraHandlerType.None;

    /// False when somebody stronger has it. Who is replaced is told to stop, even by one of the same kind.
    public bool AddHandler(CameraHandlerType priority, Action? stopMoveCamera = null)
    {
        if (CurrentHandlerType < priority)
            return false;
        var stop = this.stopMoveCamera;
        this.stopMoveCamera = null;
        stop?.Invoke();
        (CurrentHandlerType, this.stopMoveCamera) = (priority, stopMoveCamera);
        return true;
    }

    /// Nothing happens when another has taken it meanwhile.
    public void RemoveHandler(CameraHandlerType priority)
    {
        if (CurrentHandlerType != priority)
            return;
        (CurrentHandlerType, stopMoveCamera) = (CameraHandlerType.None, null);
        OnCameraMoveFinished?.Invoke();
    }
}
