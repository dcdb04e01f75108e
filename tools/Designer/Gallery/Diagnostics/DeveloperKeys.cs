/*
 * Maps a key to a diagnostic action on the given stage: the frame display, a screenshot whose path
 * goes to the console, or a listing of what lies under the pointer. A key whose condition fails
 * does nothing.
 */
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Match3;

namespace Cloudlift.Gallery.Diagnostics;

/// What capital letters do on any page.
static class DeveloperKeys
{
    public static void Press(char key, Stage stage)
    {
        switch (key)
        {
            case 'F':
                ShowFrames(stage);
                break;
            // The component stays on the camera, so later presses reuse it. Without a picture an
            // empty line is printed.
            case 'P' when Camera.Main(stage) is { } camera:
                Console.WriteLine((camera.Object.Get<CameraScreenshot>() ?? camera.Object.Add(new CameraScreenshot())).Shoot());
                break;
            // Several entities may share the pointer's cell; each one with a matching position is
            // logged.
            case 'E' when stage.Find<WorldBridge>() is { Board: { } board } && board.Pointer.Cell is { } cell:
                foreach (var entity in board.World.Query<PositionComponent>())
                    if (board.World.Get<PositionComponent>(entity).Position == cell)
                        EntityFormaterHelper.PrettyPrint(board.World, entity, $"{cell}");
                break;
        }
    }

    /// Going, then standing still, then gone. It stays while pages change.
    static void ShowFrames(Stage stage)
    {
        if (stage.Find<FpsStatisticController>() is not { } shown)
            stage.Keep(stage.Place(FpsStatisticController.Build()));
        else if (shown.IsFrozen)
            shown.Object.Destroy();
        else
            shown.IsFrozen = true;
    }
}
