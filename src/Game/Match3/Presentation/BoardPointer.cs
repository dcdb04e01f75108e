/*
 * Registers itself as board.Pointer and translates the stage's input into presses, releases and
 * the cell under the pointer.
 */
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Game.Match3;

/// Mouse or finger over the board, seen through the scene's camera. What touches the interface does not reach the board.
public sealed class BoardPointer : Component, IInputSource
{
    [Inject] readonly Board board = null!;
    Camera camera = null!;

    protected override void Created()
    {
        camera = Camera.Main(Stage) ?? throw new InvalidOperationException("The pointer needs a camera to find its cell");
        board.Pointer = this;
    }

    /// <summary>
    /// Only the press is withheld over the interface. Release and hold pass through, so a drag
    /// begun on the board still ends when let go over a button.
    /// </summary>
    public bool WasPressed => Stage.Input.WasPressed && !UserInterface.Of(Stage).IsPointerOver;
    public bool WasReleased => Stage.Input.WasReleased;
    public bool IsHeld => Stage.Input.IsHeld;

    public Cell? Cell
    {
        // Null beyond the screen; its edges still count as inside.
        get
        {
            var (at, screen) = (Stage.Input.Pointer, Stage.Input.ScreenSize);
            var isInside = at.X >= 0 && at.Y >= 0 && at.X <= screen.X && at.Y <= screen.Y;
            return isInside ? board.Positions.GetTile(camera.ScreenToWorld(at)) : null;
        }
    }
}
