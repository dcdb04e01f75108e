using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Entities;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Routines;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Library;
using Cloudlift.Game.Match3;
using Cloudlift.Game.Model;

namespace Cloudlift.Game.Session;

/// Changes scenes behind the curtain. It is kept while they change.
public sealed class PreloaderController(CloudCurtain curtain) : Component, IPreloaderController
{
    /// How far it is closed while the player is still being asked.
    const float Half = 0.35f;

    [Inject] readonly IScenes scenes = null!;
    [Inject] readonly IResourceManager resourceManager = null!;
    [Inject] readonly LibMissions libMissions = null!;
    [Inject(Optional = true)] readonly IGuiSoundDispatcher? soundDispatcher = null;
    [Inject(Optional = true)] readonly IDrawDevice? drawDevice = null;
    [Inject(Optional = true)] readonly Renderer? renderer = null;
    [Inject] readonly Pictures pictures = null!;
    [Inject] readonly IChapter chapter = null!;
    [Inject(Optional = true)] readonly Board? board = null;

    Routine? change;
    Task? unpacking;

    public event Action? OnPreloadToMapEnd;

    public bool IsPreloaderActive => change is { IsRunning: true };
    public bool IsSceneHidden { get; private set; }

    public void PreloadToM3(int missionId, bool isFull)
    {
        if (!isFull && IsPreloaderActive)
            return;
        // A curtain that is half closed already is dressed, and unpacked.
        if (!isFull || curtain.Goal != Half)
            curtain.Dress(libMissions[missionId]);
        if (isFull)
        {
            unpacking = null;
            Change(scenes.Match3, IsBoardReady);
        }
        else
        {
            curtain.Goal = Half;
            // While the player looks at the window, what comes behind it is unpacked.
            drawDevice?.Prepare(pictures, $"hints/{curtain.Hint}", "board", "effects", ResourceManager.NameOfBackground(chapter.CurrentChapter));
        }
    }

    public void PreloadToMap(string entry = "")
    {
        curtain.HasHint = false;
        Change(() => scenes.Exploration(entry), () => resourceManager.IsIdle, () => OnPreloadToMapEnd.Tell());
    }

    public void ClosePreloader()
    {
        if (IsPreloaderActive)
            return;
        curtain.Goal = 0;
        OnPreloadToMapEnd.Tell();
    }

    /// Each level has images of its own: the curtain opens when they are unpacked.
    bool IsBoardReady() => resourceManager.IsIdle && board?.LifeTime.Phase == ComponentType.Of<LtVisualStartComponent>()
        && (unpacking ??= renderer?.PrepareAll() ?? Task.CompletedTask).IsCompleted;

    /// Whoever asks last is obeyed: a level that turns out to be broken leads back while the curtain is still closed.
    void Change(Action load, Func<bool> isReady, Action? ended = null)
    {
        change?.Stop();
        IsSceneHidden = true;
        change = Run(Steps(load, isReady, ended));
    }

    IEnumerator<Wait> Steps(Action load, Func<bool> isReady, Action? ended)
    {
        curtain.TakesPointer = true;
        soundDispatcher?.FireEvent(GuiSoundEvents.Preloader);
        curtain.Goal = 1;
        yield return Wait.Until(() => curtain.IsClosed);
        load();
        // The scene changes at the end of this frame, and what it loads is asked for in the next one.
        yield return Wait.Frame;
        yield return Wait.Frame;
        yield return Wait.Until(() => isReady() && curtain.IsRead);
        renderer?.GiveBack();
        yield return Wait.Frame;
        curtain.Goal = 0;
        IsSceneHidden = false;
        yield return Wait.Until(() => curtain.IsOpen);
        curtain.TakesPointer = false;
        ended?.Invoke();
    }
}
