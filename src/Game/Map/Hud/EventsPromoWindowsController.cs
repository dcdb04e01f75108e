using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Map.Npcs;
using Cloudlift.Game.Map.Screen;
using Cloudlift.Game.Session;
using Cloudlift.Game.Transactions;
using Cloudlift.Game.Windows;

namespace Cloudlift.Game.Map.Hud;

/// Events wait for the curtain, scenes, puzzles, lessons and windows, and for whatever the player has begun.
public sealed class EventsPromoWindowsController : Component, IEventsPromoWindowsController
{
    [Inject] readonly IActionContainer actionContainer = null!;
    [Inject] readonly IVisualActionsController visualActions = null!;
    [Inject] readonly IDialogsController dialogsController = null!;
    [Inject] readonly InteractionQueue interactionQueue = null!;
    [Inject] readonly GuiVisualBlockController hud = null!;
    [Inject(Optional = true)] readonly ITimelineDispatcher? timelineDispatcher = null;
    [Inject(Optional = true)] readonly IPreloaderController? preloader = null;

    int lockCounter;

    public bool IsSomethingShown => lockCounter > 0 || actionContainer.HasData || visualActions.HasActiveActions || dialogsController.IsAnyDialogActive
        || timelineDispatcher is { IsPlaying: true } || preloader is { IsPreloaderActive: true }
        || !hud.IsVisible.Value // a puzzle has the map
        || !interactionQueue.IsEmpty || interactionQueue.IsServing || Stage.Input.IsHeld;

    public void SetLocked(bool isLocked) => lockCounter += isLocked ? 1 : -1;
}
