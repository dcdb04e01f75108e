using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Turns the player's gestures into requests to the board: one entity each, with the cell where the touch began.
public sealed class InputProcessSystem : BoardSystem
{
    readonly TouchGesture touch = new();
    Query inputAllow = null!, activeTutorial = null!, moves = null!, swaps = null!;

    // ---- Gestures without a pointer. The next update makes them.

    public void AddSwipe(Cell cell, Cell direction) => touch.MakeSwipe(cell, direction);
    public void AddClick(Cell cell) => touch.MakeTap(cell);
    public void AddDoubleClick(Cell cell) => touch.MakeDoubleTap(cell);

    /// A booster was used on this tap.
    internal void Answer(Cell tapped) => touch.Answer(tapped, Board.Now);

    protected override void Created()
    {
        RequireMainLoop();
        inputAllow = Find<InputAllowComponent>();
        activeTutorial = Find<TutorialActiveComponent>();
        moves = Find<GoalMoveComponent, GoalAmountComponent>();
        swaps = Find<SwipeToComponent, PositionComponent>();
    }

    protected internal override void ReadSettings() => touch.LongestTap = Setting(M3Setting.DoubleTouchClickTime);

    // A touch that began before a pause must not go on after it.
    protected override void StartedRunning() => touch.Forget();

    protected override void Update(float delta)
    {
        if (!activeTutorial.IsEmpty || !HasMovesForSwaps())
        {
            touch.Forget();
            return;
        }
        touch.Read(Board);
        if (touch.TakeTap(out var tapped))
            World.Create(new PositionComponent(tapped), new ClickComponent());
        if (touch.TakeSwipe(out var direction))
            CreateSwipe(touch.Cell, direction);
        if (touch.TakeDoubleTap())
        {
            World.Create(new PositionComponent(touch.Cell), new DoubleClickComponent());
            Board.PlayerInput.OnDoubleClick(touch.Cell);
        }
    }

    /// Swaps that are still under way may use up the moves that are left. The item that moves alone counts for none.
    bool HasMovesForSwaps() => !moves.IsEmpty && MathF.Round(swaps.Count * 0.5f) < World.Get<GoalAmountComponent>(moves.First).Value;

    void CreateSwipe(Cell start, Cell direction)
    {
        if (inputAllow.IsEmpty)
        {
            World.Create(new PositionComponent(start), new SwipeGlovesComponent(direction));
            return;
        }
        World.Create(new PositionComponent(start), new SwipeComponent(direction));
        Board.PlayerInput.OnSwipe(start, direction);
    }
}
