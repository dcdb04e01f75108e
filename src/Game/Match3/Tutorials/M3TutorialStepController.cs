using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Mathematics;
using Cloudlift.Game.Gui;

namespace Cloudlift.Game.Match3.Tutorials;

/// One step on its way: it shows itself, waits for the player, lets their move play out, and is over.
sealed class M3TutorialStepController(BoardLessonStep step, IReadOnlyList<Cell> cells, M3TutorialTarget? target)
{
    /// Controls are round: what stands beside them stays in the dusk.
    static readonly ProjectorCorrection Tight = new(-24, -24, -24, -24);

    readonly M3TutorialEndModuleBase end = step.Ends switch
    {
        LessonEnd.Press => new M3TutorialEndButtonModule(target?.Object.GetBelow<Button>()),
        LessonEnd.Tap => new M3TutorialEndDoubleClickModule(),
        LessonEnd.Swap => new M3TutorialEndSwipeModule(cells[0], cells[1]),
        LessonEnd.AnySwap => new M3TutorialEndAnySwipeModule(),
        _ => new M3TutorialEndClickModule(),
    };

    LessonView view = null!;

    /// The player has done it; the board may still be moving.
    public event Action? OnStepSuspend;
    public event Action? OnStepFinish;

    public BoardSkill Teaches => step.Teaches;

    /// The player has done nothing about it yet.
    public bool IsWaiting => end.IsWaiting;

    public void StartStep(M3TutorialDispatcher dispatcher)
    {
        view = dispatcher.View;
        Show(dispatcher.Board);
        end.OnSuspend += SuspendStep;
        end.OnFinish += FinishStep;
        end.Init(dispatcher);
    }

    /// Without being done: the lesson can't go on.
    public void Drop()
    {
        end.Unsubscribe();
        view.Hide();
    }

    void Show(Board board)
    {
        if (target is not null)
        {
            view.Light.Projector(ProjectorType.Circle, target.Object, Tight);
            // An arrow asks for a press: what can't be pressed is only lit.
            if (step.Ends == LessonEnd.Press)
                view.Arrow(isAside: true);
        }
        else if (step.At == LessonPlace.NextRoom)
        {
            // The board shows by itself which room it is, and play goes on there.
            var (least, most) = (new Cell(cells.Min(cell => cell.X), cells.Min(cell => cell.Y)), new Cell(cells.Max(cell => cell.X), cells.Max(cell => cell.Y)));
            view.Say(step.Say, below: Rect.Between(PlaceOf(least).Min, PlaceOf(most).Max));
            return;
        }
        else
        {
            view.Light.Figure([.. cells.Select(PlaceOf)]);
            if (step.Ends == LessonEnd.Tap)
                view.Tap();
            else
                view.Swipe(PlaceOf(cells[0]), PlaceOf(cells[1]));
        }
        view.Say(step.Say, target is null ? null : Anchors.Center);

        Rect PlaceOf(Cell cell) => Rect.Around(board.Positions.GetCellCenterPosition(cell), new(1));
    }

    void SuspendStep()
    {
        view.Hide(isDone: true);
        OnStepSuspend?.Invoke();
    }

    void FinishStep()
    {
        end.Unsubscribe();
        OnStepFinish?.Invoke();
    }
}
