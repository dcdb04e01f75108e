namespace Cloudlift.Game.Match3.Tutorials;

/// Leads through the steps of a lesson: the first one that the player still needs, and whose thing is there, comes next.
sealed class M3TutorItemController(M3TutorialDispatcher dispatcher, BoardLesson lesson, LearnedSkills skills)
{
    /// The number of the step, from 1.
    public event Action<int>? OnStepStart;
    public event Action? OnStepFinish;

    public M3TutorialStepController? ActiveStep { get; private set; }

    public bool HasMore => Array.Exists(lesson.Steps, step => !skills.Has(step.Teaches));

    /// False while nothing can begin. A step that is on its way goes on.
    public bool StartTutorial()
    {
        if (ActiveStep is not null)
            return true;
        for (var i = 0; i < lesson.Steps.Length; i++)
            if (!skills.Has(lesson.Steps[i].Teaches) && StartStep(lesson.Steps[i]))
            {
                OnStepStart?.Invoke(i + 1);
                return true;
            }
        return false;
    }

    /// The player has not done it: it may come again when its thing is there again.
    public void DropStep()
    {
        ActiveStep?.Drop();
        ActiveStep = null;
    }

    bool StartStep(BoardLessonStep step)
    {
        var target = step.IsAtControl ? dispatcher.GetTutorialTarget(step.At) : null;
        if (step.IsAtControl && target is not { IsReady: true, Object.ActiveInTree: true } || dispatcher.Finder.Find(step.At) is not { } cells)
            return false;
        ActiveStep = new(step, cells, target);
        ActiveStep.OnStepSuspend += () => skills.Add(step.Teaches);
        ActiveStep.OnStepFinish += () =>
        {
            ActiveStep = null;
            OnStepFinish?.Invoke();
        };
        ActiveStep.StartStep(dispatcher);
        return true;
    }
}
