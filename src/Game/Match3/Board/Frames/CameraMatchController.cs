using System.Numerics;
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Where the board is looked at. Levels of several frames are shown from the last frame to the first,
/// then the look follows the play. Whoever draws puts the real camera at <see cref="Position"/>.
public sealed class CameraMatchController
{
    // The world's edge lies a little beyond the screen's top and right.
    const float Margin = 0.7f;

    readonly Board board;
    FrameScheme scheme = new();
    Vector2 viewSize = new(16, 9), viewOffset, targetPosition, positionBefore;
    Entity activeFrame, screen;
    bool moving, showing, shown;
    int nextShown;

    internal CameraMatchController(Board board) => this.board = board;

    /// In the world.
    public Vector2 Position { get; private set; }

    /// The same for the eye, also between two steps of the rules.
    public Vector2 SeenPosition => Vector2.Lerp(Position, positionBefore, Math.Min(1, board.UnseenOf(board.Steps)));

    /// What the window shows of the world: how much, and how far its middle is from <see cref="Position"/>.
    public void SetView(Vector2 size, Vector2 offset)
    {
        if (size == viewSize && offset == viewOffset)
            return;
        (viewSize, viewOffset) = (size, offset);
        UpdateSafeArea();
    }

    /// The level has been shown for the first time: play may begin.
    public event Action? OnFirstShowFinished;
    /// The same, each time that ShowFields ends.
    public event Action? OnFrameReached;

    public bool HasFrame(int frame) => frame >= 0 && frame < scheme.Frames.Count;

    public bool IsInFrame(int frame, Cell cell) => HasFrame(frame) && scheme.Holds(scheme.Frames[frame], cell);

    /// Looks at the field, or at the last frame: called while the level is built, once its places exist.
    public void InitCamera(FrameScheme frames)
    {
        scheme = frames;
        nextShown = frames.Frames.Count - 1;
        screen = board.World.Create(new ScreenRectInfo());
        Position = positionBefore = nextShown >= 0 ? FrameCenter(nextShown) : Middle(board.Matrix.Min, board.Matrix.Max);
        UpdateSafeArea();
    }

    /// Shows the level, then hands the first frame over to play.
    public void ShowFields()
    {
        showing = true;
        if (nextShown >= 0)
        {
            MoveTo(FrameCenter(nextShown--));
            return;
        }
        showing = false;
        if (!shown)
        {
            shown = true;
            OnFirstShowFinished?.Invoke();
        }
        FinishTransfer();
        OnFrameReached?.Invoke();
    }

    /// Moves on to another frame; one that does not exist changes nothing.
    public void GoToFrame(int frame)
    {
        if (HasFrame(frame))
            MoveTo(FrameCenter(frame));
    }

    internal void Update(float delta)
    {
        positionBefore = Position;
        if (!moving)
            return;
        var way = targetPosition - Position;
        var step = board.Settings.GetParam(M3Setting.MultipleFieldCameraModifier, 7) * delta;
        Position = way.Length() <= step ? targetPosition : Position + Vector2.Normalize(way) * step;
        if (Position != targetPosition)
            return;
        moving = false;
        UpdateSafeArea();
        if (showing)
            ShowFields();
        else
            FinishTransfer();
    }

    void MoveTo(Vector2 target)
    {
        targetPosition = target;
        moving = true;
    }

    /// The next update marks what can be played.
    void FinishTransfer()
    {
        if (activeFrame.IsNull)
            activeFrame = board.World.Create(new ActiveFrameComponent(0));
        board.World.Add(activeFrame, new TransferCompleteComponent());
        board.World.Remove<TransferProgressComponent>(activeFrame);
    }

    Vector2 FrameCenter(int frame)
    {
        var corner = new Cell(scheme.Frames[frame].PosX, scheme.Frames[frame].PosY);
        return Middle(corner, corner + new Cell(scheme.SizeX - 1, scheme.SizeY - 1));
    }

    Vector2 Middle(Cell a, Cell b) => (board.Positions.GetCellCenterPosition(a) + board.Positions.GetCellCenterPosition(b)) / 2;

    void UpdateSafeArea()
    {
        var middle = Position + viewOffset;
        board.World.Add(screen, new ScreenRectInfo(ScreenToWorldMax: middle + viewSize / 2 + new Vector2(Margin), ScreenToWorldMin: middle - viewSize / 2));
    }
}
