using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Routines;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Network;
using Cloudlift.Game.Session;
using Cloudlift.Game.Windows;

namespace Cloudlift.Game.Startup;

/// Begins the game anew, whatever scene is shown: with the server's state when the two have gone apart.
public sealed class ReinitStarter : Component, IReinitStarter
{
    [Inject] readonly INetworkCommand network = null!;
    [Inject] readonly UserDataFromServer userData = null!;
    [Inject] readonly IPlayerSettings settings = null!;
    [Inject] readonly ModelInstaller model = null!;
    [Inject] readonly IScenes scenes = null!;
    [Inject] readonly IPreloaderController preloader = null!;
    [Inject(Optional = true)] readonly IDialogsController? dialogsController = null;

    bool hasRestored;

    public bool IsRunning { get; private set; }

    /// The server's state is here: whatever scene is shown ends.
    public bool EndsScene => IsRunning && hasRestored;

    /// Both have the same state, or go on with what they have.
    public void Settled() => hasRestored = false;

    public bool StartUpdateFromServer()
    {
        if (IsRunning)
            return true;
        if (hasRestored)
        {
            Log.Error("[Server Data] The server refuses the state that it has just sent; the game goes on with it");
            return false;
        }
        IsRunning = true;
        Run(GetSaveFromServer());
        return true;
    }

    IEnumerator<Wait> GetSaveFromServer()
    {
        settings.ApplicationReady = false; // what is done from now on is about a state that goes
        var asked = network.SendJson("getFullInfo");
        yield return Wait.Until(() => asked.IsCompleted);
        if (!userData.TryRestore(asked.Result.Result))
        {
            settings.ApplicationReady = true;
            IsRunning = false;
            yield break;
        }
        hasRestored = true;
        yield return Wait.For(Show(new ResetProgressWindow()));
        yield return Wait.For(RunReinit());
        IsRunning = false;
    }

    /// Ends when the player has read it.
    public IEnumerator<Wait> Show(Dialog window)
    {
        if (dialogsController is null)
        {
            Log.Warning($"[Init] No scene to show {window.GetType().Name} in");
            yield break;
        }
        dialogsController.ShowDialogAsync(window);
        yield return Wait.Until(() => window.IsClosed || !window.IsAlive);
    }

    /// Reads the player's state from the save and goes back to the first scene.
    public IEnumerator<Wait> RunReinit()
    {
        yield return Wait.While(() => preloader.IsPreloaderActive); // it would lead on to its own scene
        if (Stage.Find<GameSession>() is { } session)
        {
            Stage.DestroyNow(session.Object);
            preloader.ClosePreloader(); // half of it may hang there, waiting for the player's decision
        }
        model.Rebuild();
        scenes.Start();
        yield return Wait.Frame; // by then the old scene has gone, and who waited in it
    }
}
