namespace Cloudlift.Game.Map.Screen;

/// Something is taken until this is let go: `using var hold = ...`. An empty one, which others have kept from it, holds nothing.
public sealed class ScreenHold(Action<bool>? release = null) : IDisposable
{
    Action<bool>? release = release;

    public bool IsHeld => release != null;

    public void Dispose() => LetGo(isPassedOn: false);

    /// The next holder finds everything as it is now.
    public void PassControl() => LetGo(isPassedOn: true);

    void LetGo(bool isPassedOn)
    {
        var once = release;
        release = null;
        once?.Invoke(isPassedOn);
    }
}
