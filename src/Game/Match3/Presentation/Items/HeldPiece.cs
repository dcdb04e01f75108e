using System.Numerics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Entities;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Game.Match3;

/// The piece under the player's finger rises a little and leans the way it is drawn: one feels it long before the finger
/// reaches the next cell, where the swap begins. Only its picture moves.
public sealed class HeldPiece : Component, ILateUpdated
{
    /// In cells: how far it leans for each cell that the finger moves, and at most.
    const float Pull = 0.4f, Farthest = 0.17f;

    /// How much larger it is.
    const float Rise = 0.08f;

    /// In how many seconds it comes two thirds of the way nearer to where it should be.
    const float Softness = 0.025f;

    [Inject] readonly Board board = null!;
    Camera camera = null!;
    Query pieces = null!, busy = null!, movesAllowed = null!, lesson = null!;

    /// The cell of a touch that has no piece yet: one that is still falling there is taken when it lands.
    Cell? touched;
    M3ViewController? view;
    Entity piece;
    Vector2 pressedAt, lean;
    float rise;
    bool isHeld;

    protected override void Created()
    {
        camera = Camera.Main(Stage)!;
        pieces = board.World.Query(Match
            .All<ItemMovableComponent, ItemSwipeableComponent, PositionComponent, AccessibleComponent, IItemView>()
            .None<ItemMovingComponent, SwipeToComponent, CollectHandlerComponent>());
        busy = board.World.Query(Match
            .AnyOf(ComponentType.Of<ControlBlockComponent>(), ComponentType.Of<IsFigureComponent>(), ComponentType.Of<ItemInWaitingGroupComponent>()));
        movesAllowed = board.World.Query<InputAllowComponent>();
        lesson = board.World.Query<TutorialActiveComponent>();
    }

    /// After the board's own frame: a piece whose swap has begun is let go at once.
    public void LateUpdate()
    {
        if (!board.World.IsAlive)
            return;
        if (board.Pointer.WasPressed)
        {
            Drop();
            (touched, pressedAt) = (board.Pointer.Cell, Finger);
        }
        if (touched is { } cell)
            Take(cell);
        if (view is null)
            return;
        isHeld &= board.Pointer.IsHeld && IsFree(piece);
        Follow();
    }

    void Take(Cell cell)
    {
        if (!board.Pointer.IsHeld || board.Pointer.Cell != cell)
            touched = null;
        else if (!movesAllowed.IsEmpty || !lesson.IsEmpty)
            foreach (var item in pieces)
                if (board.World.Get<PositionComponent>(item).Position == cell && IsFree(item))
                    (touched, piece, view, isHeld) = (null, item, board.World.Get<IItemView>(item) as M3ViewController, true);
    }

    void Follow()
    {
        var share = 1 - MathF.Exp(-Time.Delta / Softness);
        lean = Vector2.Lerp(lean, isHeld ? LeanTo(Finger - pressedAt) : default, share);
        rise = float.Lerp(rise, isHeld ? Rise : 0, share);
        // Its picture may have gone to another piece meanwhile.
        if (view!.LinkedEntity != piece)
            view = null;
        else if (!isHeld && rise < 0.002f && lean.Length() < 0.002f)
            Drop();
        else
            view.AnimControl.Hold(lean, rise);
    }

    void Drop()
    {
        if (view?.LinkedEntity == piece)
            view.AnimControl.Hold(default, 0);
        (view, lean, rise) = (null, default, 0);
    }

    /// Along a line or a column, as it would be swapped.
    Vector2 LeanTo(Vector2 way)
    {
        way = Math.Abs(way.X) > Math.Abs(way.Y) ? way with { Y = 0 } : way with { X = 0 };
        return Vector2.Clamp(way * Pull, new(-Farthest), new(Farthest));
    }

    Vector2 Finger => camera.ScreenToWorld(Stage.Input.Pointer);
    bool IsFree(Entity item) => pieces.Contains(item) && !busy.Contains(item);
}
