using System.Numerics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Entities;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Routines;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Library;
using Cloudlift.Game.Match3;

namespace Cloudlift.Game.Session;

/// A curtain of clouds. It is kept while scenes change.
public sealed class PreloaderController : Component, IPreloaderController, IUpdated
{
    /// How far it is closed while the player is still being asked.
    const float Half = 0.15f;
    const float SecondsToClose = 0.4f, SecondsToOpen = 0.5f;

    [Inject] readonly IScenes scenes = null!;
    [Inject] readonly IResourceManager resourceManager = null!;
    [Inject(Optional = true)] readonly IGuiSoundDispatcher? soundDispatcher = null;
    [Inject(Optional = true)] readonly Board? board = null;

    readonly Group group = new() { Opacity = 0, TakesPointer = false };
    readonly Patch sky = new() { Color = Match3GUIBackground.Sky };
    Routine? change;
    float closed, goal;

    public event Action? OnPreloadToMapEnd;

    public bool IsPreloaderActive => change is { IsRunning: true };

    public static SceneObject Build()
    {
        var curtain = new PreloaderController();
        return new("Preloader", new Canvas { SortingOrder = Layers.Curtain }, curtain.group, curtain, new SceneObject("Sky", Area.Fill(), curtain.sky));
    }

    public void PreloadToM3(int missionId, bool isFull)
    {
        if (isFull)
            Change(scenes.Match3, IsBoardReady);
        else if (!IsPreloaderActive)
            goal = Half;
    }

    public void PreloadToMap(string entry = "") => Change(() => scenes.Exploration(entry), () => resourceManager.IsIdle, () => OnPreloadToMapEnd?.Invoke());

    public void ClosePreloader()
    {
        if (IsPreloaderActive)
            return;
        goal = 0;
        OnPreloadToMapEnd?.Invoke();
    }

    bool IsBoardReady() => resourceManager.IsIdle && board?.LifeTime.Phase == ComponentType.Of<LtVisualStartComponent>();

    /// Whoever asks last is obeyed: a level that turns out to be broken leads back while the curtain is still closed.
    void Change(Action load, Func<bool> isReady, Action? ended = null)
    {
        change?.Stop();
        change = Run(Steps(load, isReady, ended));
    }

    IEnumerator<Wait> Steps(Action load, Func<bool> isReady, Action? ended)
    {
        group.TakesPointer = true;
        soundDispatcher?.FireEvent(GuiSoundEvents.Preloader);
        goal = 1;
        yield return Wait.Until(() => closed == 1);
        load();
        // The new scene stands after this frame, and has had its first one after the next.
        yield return Wait.Frame;
        yield return Wait.Frame;
        yield return Wait.Until(isReady);
        goal = 0;
        yield return Wait.Until(() => closed == 0);
        group.TakesPointer = false;
        ended?.Invoke();
    }

    void IUpdated.Update()
    {
        if (closed == goal)
            return;
        var step = Time.UnscaledDelta / (goal > closed ? SecondsToClose : SecondsToOpen);
        closed = goal > closed ? Math.Min(goal, closed + step) : Math.Max(goal, closed - step);
        group.Opacity = closed;
    }
}
