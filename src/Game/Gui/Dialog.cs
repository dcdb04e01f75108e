using System.Numerics;
using Cloudlift.Engine.Animation;
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Game.Gui;

/// Who asked for a window: told with the statistics.
public enum DialogSource { None = -1, VisualAction, Session, ButtonClick, UserInteraction, NoHeartsDialog }

/// A window is a question: show it, wait until it IsClosed, read its answer. What it needs to know it gets from its constructor.
///
/// It goes away while another one covers it, and comes back afterwards.
public abstract class Dialog : Component, IWindowMotion
{
    [Inject(Optional = true)] readonly IGuiSoundDispatcher? sounds = null;

    bool isCovered, isClosing;

    public DialogSource DialogSource { get; internal set; }

    /// Gone for good, whichever way: also when it could not be shown at all.
    public bool IsClosed { get; private set; }

    /// It has its answer, and is on its way out.
    internal bool IsLeaving => isClosing;

    /// Once, when it is gone.
    public event Action? OnClose;

    /// What lies side by side elsewhere stands one above the other here.
    protected bool IsOnHighScreen { get; private set; }

    /// The screen is high now, or no longer.
    protected virtual void Reshape() { }

    internal void ComeTo(Vector2 room)
    {
        if (IsOnHighScreen == room.X < room.Y)
            return;
        IsOnHighScreen = !IsOnHighScreen;
        if (Object is not null)
            Reshape();
    }

    /// What it looks like; this component goes to its root.
    protected internal abstract SceneObject Build();

    /// The dusk behind it. It is there while any open window asks for it.
    protected internal virtual bool UseDefaultBackground => true;

    /// Under which name the statistics know it.
    protected internal virtual DialogType DialogType => Enum.TryParse<DialogType>(GetType().Name, out var type) ? type : DialogType.None;

    protected virtual GuiSoundEvents OpenSound => GuiSoundEvents.WindowOpen;
    protected virtual GuiSoundEvents CloseSound => GuiSoundEvents.WindowClose;

    /// Lets it go. From the first call on nothing in it can be pressed any more.
    public void Close()
    {
        if (isClosing || IsClosed)
            return;
        isClosing = true;
        if (!isCovered)
            sounds?.FireEvent(CloseSound);
        Show(false);
    }

    /// Without its farewell.
    public void CloseImmediate()
    {
        isClosing = true;
        Object.Destroy();
    }

    /// It has fully appeared.
    protected virtual void Shown() { }

    internal void Open()
    {
        // It had nothing to show.
        if (isClosing)
            return;
        sounds?.FireEvent(OpenSound);
        Show(true);
    }

    internal void MovedToBack()
    {
        isCovered = true;
        Show(false);
    }

    internal void BackOnTop()
    {
        isCovered = false;
        if (!isClosing)
            Show(true);
    }

    internal void Closed()
    {
        IsClosed = true;
        OnClose.Tell();
    }

    void Show(bool isVisible)
    {
        if (isVisible && Get<Group>() is { } all)
            all.Since = Time.UnscaledNow;
        if (Get<Animator>() is { } motion)
        {
            motion.SetFlag("IsVisible", isVisible);
            // At once: what is on its way out takes no click in the same frame.
            motion.Evaluate();
            if (isVisible || motion.StateName != "Hidden")
                return;
        }
        if (!isVisible)
            HideComplete();
    }

    void IWindowMotion.ShowComplete() => Shown();
    void IWindowMotion.HideComplete() => HideComplete();

    void HideComplete()
    {
        if (isClosing)
            Object.Destroy();
    }
}

/// How the statistics number the windows. Most are called like their class.
public enum DialogType
{
    None = 0,
    BankWindow = -1, BoosterBuyWindow = -2, EndLevelLooseWindow = -3, EndLevelWinWindow = -4, EnergyForLevelWindow = -5, EnterLevelWindow = -6,
    NoHeartsWindow = -7, NoResourceWindow = -8, NoStepsWindow = -9, PauseWindow = -10, ShowGoalsWindow = -11, TalkDialog = -12, TravelWindow = -13,
    ComicsWindow = -14, BuildingWindow = -15, CollectionsViewDialog = -17, ChestDialog = -18, NoInternet = -19, ResetProgress = -20, CraftWindow = -21,
    PurchaseSuccess = -22, SettingsWindow = -23, LegalInfoWindow = -24, BuyoutCollectionWindow = -25, WinstrikeEventPromo = -26,
}
