using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Routines;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Map.Hud;
using Cloudlift.Game.Map.Screen;
using Cloudlift.Game.Map.VisualActions;
using Cloudlift.Game.Transactions;

namespace Cloudlift.Game.Map.Tutorials;

/// While it is on, the player can press only what a lesson points at: neither map nor HUD nor windows hear of other touches.
/// Whoever keeps trying something else has their reasons, and gets their hands back.
public sealed class TutorialForceController : Component, ITouchHandler, IPressTarget
{
    const int Patience = 3;

    [Inject] readonly MasterTouchController touchController = null!;
    [Inject] readonly VisualActionsController visualActions = null!;
    [Inject] readonly QuestPanelView questPanel = null!;
    [Inject] readonly GUIController gui = null!;

    int ignored;

    /// The player wants something else.
    public event Action? OnRefused;

    /// Below the lesson's light, above everything else that can be pressed.
    public static SceneObject Build(TutorialForceController controller)
    {
        controller.Enabled = false;
        return new("TutorialControl", new Canvas { SortingOrder = Layers.Tutorial - 1, LeastWidth = Style.Slim }, controller);
    }

    /// The whole screen, and on it the one thing that answers.
    public void CreateTutorialButton(TutorialTarget target, Action pressed, Action lost)
    {
        Enabled = true;
        Object.Add(new SceneObject("TutorialRayCasterBlocker", Area.Fill(), new Patch { Color = Color.Clear },
            new SceneObject("TutorialButton", new Area(), new Patch { Color = Color.Clear }, new TutorialButton(target, pressed, lost))));
    }

    /// The camera stays with what the lesson is about.
    protected override void Created()
    {
        visualActions.Replace<AutoNavigateActionData>(this, _ => TutorialQuestAutoNavigateVisual());
        visualActions.Replace<NavigateToPlayerActionData>(this, _ => TutorialNavigateToPlayer());
    }

    IEnumerator<Wait> TutorialQuestAutoNavigateVisual()
    {
        if (gui.GUIActive)
            questPanel.Play();
        yield break;
    }

    static IEnumerator<Wait> TutorialNavigateToPlayer()
    {
        yield break;
    }

    protected override void TurnedOn()
    {
        ignored = 0;
        touchController.AddHandler(this, TouchHandler.Tutorial);
    }

    protected override void TurnedOff()
    {
        touchController.RemoveAllHandlers(this);
        foreach (var blocker in Object.Children.ToArray())
            blocker.Destroy();
    }

    bool ITouchHandler.TouchBegin(IReadOnlyList<TouchData> touches) => true;
    void ITouchHandler.TouchMove(IReadOnlyList<TouchData> touches) { }
    void ITouchHandler.TouchEnd(IReadOnlyList<TouchData> touches) { }

    void IPressTarget.Pressed(Pointer pointer)
    {
        if (pointer.PressedOn?.Object.Get<TutorialButton>() is null && ++ignored >= Patience)
            OnRefused?.Invoke();
    }

    void IPressTarget.Released(Pointer pointer) { }
}
