namespace Cloudlift.Game.Match3.Tutorials;

/// Decides what ends a step. Each suspends the step first, so that hand and light go at once, and finishes it when the board has played the move.
abstract class M3TutorialEndModuleBase
{
    /// Seconds that the board gets at least.
    protected const float TimeOut = 0.3f;

    /// Whoever wants something else so often gets it.
    const int Patience = 2;

    int ignored;

    public event Action? OnSuspend, OnFinish;

    /// Nothing was done yet.
    public bool IsWaiting { get; protected set; } = true;

    protected M3TutorialDispatcher Dispatcher { get; private set; } = null!;

    public void Init(M3TutorialDispatcher dispatcher)
    {
        Dispatcher = dispatcher;
        Subscribe();
    }

    protected virtual void Subscribe()
    {
        Dispatcher.OnTutorialClick += Tapped;
        Dispatcher.OnTutorialSwipe += Swiped;
    }

    public virtual void Unsubscribe()
    {
        Dispatcher.OnTutorialClick -= Tapped;
        Dispatcher.OnTutorialSwipe -= Swiped;
        if (Dispatcher.M3TutorialEnd == this)
            Dispatcher.M3TutorialEnd = null;
    }

    /// The board has played the move.
    public void Finish() => OnFinish?.Invoke();

    /// Only a bomb does anything when it is tapped.
    protected virtual void Tapped(Cell cell)
    {
        if (Dispatcher.Finder.IsBomb(cell))
            Ignore(cell, Cell.Zero);
    }

    protected virtual void Swiped(Cell start, Cell direction) { }

    protected void Suspend()
    {
        IsWaiting = false;
        OnSuspend?.Invoke();
    }

    protected void FinishAtOnce()
    {
        Suspend();
        Finish();
    }

    /// The board makes the move as if there were no lesson; the step ends when it has come to rest.
    protected void LetThrough<T>(T gesture, float delay = TimeOut)
    {
        Dispatcher.M3TutorialEnd = this;
        Dispatcher.Board.World.Create(gesture);
        Dispatcher.Board.World.Create(new TutorialStepEndComponent(delay));
    }

    /// Not what is shown. Once is a slip, twice is a wish: then the lesson gives way. A tap has no direction.
    protected void Ignore(Cell start, Cell direction)
    {
        if (++ignored < Patience)
            Dispatcher.View.Remind();
        else
            GiveWay(start, direction);
    }

    protected void GiveWay(Cell start, Cell direction)
    {
        if (direction == Cell.Zero)
            Dispatcher.Board.World.Create(new TutorialDoubleClickComponent(start));
        else
            Dispatcher.Board.World.Create(new TutorialSwipeComponent(start, start + direction));
        FinishAtOnce();
    }
}
