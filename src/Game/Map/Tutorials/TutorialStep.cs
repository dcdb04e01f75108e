using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Routines;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Map.Npcs;
using Cloudlift.Game.Map.Screen;
using Cloudlift.Game.Session;
using Cloudlift.Game.Transactions;

namespace Cloudlift.Game.Map.Tutorials;

/// A lesson that is being given: its steps one after the other, each as soon as the map has time for it.
/// Between two of them the player's hands are free.
public sealed class TutorialStep(int id, TutorialScenario scenario, TutorialAnalytics analytics, bool isInWindow) : Component
{
    [Inject] readonly IActionContainer queue = null!;
    [Inject] readonly InteractionQueue interactionQueue = null!;
    [Inject] readonly CameraNavigation navigation = null!;
    [Inject] readonly TutorialForceController force = null!;
    [Inject] readonly LessonView view = null!;
    [Inject(Optional = true)] readonly IPreloaderController? preloader = null;

    int currentIndex;
    TutorialSubStepBase? currentSubStep;
    bool isOver;

    /// The player has had the lesson. Told before what their last press brings about.
    public event Action? OnComplete;

    /// It is over, whichever way.
    public event Action? OnFinish;

    /// Something in it went wrong: it would do so again.
    public bool HasFailed { get; private set; }

    public int Id => id;

    public bool IsStepComplete => currentIndex >= scenario.Steps.Length;

    protected override void Started()
    {
        force.OnRefused += Refused;
        Run(WaitForMap());
    }

    protected override void Destroyed()
    {
        force.OnRefused -= Refused;
        FinishStepExecute();
    }

    /// A window waits for nothing: the story may wait for the window.
    IEnumerator<Wait> WaitForMap()
    {
        yield return Wait.While(() => !isInWindow && (navigation.CameraMoving || queue.HasData || preloader is { IsPreloaderActive: true }));
        StartSubStep();
    }

    void StartSubStep()
    {
        var setup = scenario.Steps[currentIndex++];
        analytics.Send(TutorialType.ExplorationSubStep, ActionType.Start, currentIndex);
        currentSubStep = TutorialSubStepBase.Create(setup);
        currentSubStep.OnSubStepFinish += StopSubStep;
        currentSubStep.OnSubStepCanceled += FinishStepExecute;
        currentSubStep.OnSubStepFailed += Fail;
        Object.Add(new SceneObject($"{setup.Does}", currentSubStep));
    }

    void StopSubStep()
    {
        currentSubStep?.Object.Destroy();
        currentSubStep = null;
        analytics.Send(TutorialType.ExplorationSubStep, ActionType.End, currentIndex);
        if (IsStepComplete)
        {
            OnComplete?.Invoke();
            FinishStepExecute();
        }
        else if (scenario.SuspendRequired)
            Run(Settle());
        else
            StartSubStep();
    }

    /// What the player has just set going comes to its end first, unless it waits for the window.
    IEnumerator<Wait> Settle()
    {
        yield return Wait.Frame;
        yield return Wait.Until(() => !queue.HasData && (isInWindow || interactionQueue.IsEmpty));
        yield return Wait.For(WaitForMap());
    }

    /// They have seen it, and want something else.
    void Refused()
    {
        if (isOver)
            return;
        currentIndex = scenario.Steps.Length;
        OnComplete?.Invoke();
        FinishStepExecute();
    }

    void Fail()
    {
        HasFailed = true;
        FinishStepExecute();
    }

    /// Normal end, broken off, or failed.
    public void FinishStepExecute()
    {
        if (isOver)
            return;
        isOver = true;
        force.Enabled = false;
        view.Hide(); // a light that was to stay for the next step has none
        Object.Destroy();
        OnFinish?.Invoke();
    }
}
