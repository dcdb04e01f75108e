/*
 * Drives the running game through the stage's input. Step counts down a rest; when it has run out,
 * Act looks at the stage, does at most one thing and returns the next rest. Act checks in a fixed
 * order, from preloader, lessons and dialogs through board and puzzle to the map's markers, and
 * the first case that applies ends the turn. Tap and Drag play the touch and record it in Did and
 * Taps.
 */
using System.Numerics;
using Cloudlift.Engine.Desktop;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Mathematics;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Library;
using Cloudlift.Game.Map.Puzzles;
using Cloudlift.Game.Map.Screen;
using Cloudlift.Game.Map.Targets;
using Cloudlift.Game.Map.Tutorials;
using Cloudlift.Game.Map.Windows.Building;
using Cloudlift.Game.Map.Windows.Talk;
using Cloudlift.Game.Map.Windows.Travel;
using Cloudlift.Game.Match3;
using Cloudlift.Game.Model;
using Cloudlift.Game.Session;
using Cloudlift.Game.Transactions;
using Cloudlift.Game.Windows;

namespace Cloudlift.Gallery;

/// Plays the game from its first picture on like somebody who has never seen it: reads, then taps what stands out.
sealed class NewPlayer(GameWindow window)
{
    Stage Stage => window.Stage;
    /// <summary>
    /// Seconds until the next act. From 2, steps of 0.5 s lead to the first act on the fourth.
    /// </summary>
    float rest = 2;
    /// <summary>
    /// The dialog that has had its reading time. Compared by reference, so another instance is read
    /// anew.
    /// </summary>
    object? lastSeen;

    /// What they did last, for a list beside the pictures.
    public string Did { get; private set; } = "";
    public int Taps { get; private set; }

    public void Step(float seconds)
    {
        // Cleared on each step, so there is text only after a step that touched the screen.
        Did = "";
        rest -= seconds;
        if (rest > 0)
            return;
        rest = Act();
    }

    /// Gives the seconds until they do something again.
    float Act()
    {
        if (Stage.Container.Get<IPreloaderController>().IsPreloaderActive)
            return 0.5f;
        if (Stage.Find<TutorialButton>() is { } lesson)
            return Tap("lesson", Area.Of(lesson.Object), 1);
        if (Stage.Find<ComicsWindow>() is { IsClosed: false })
            return Tap("page", Stage.Input.ScreenSize / 2, 2.5f);
        if (Stage.Find<TalkDialog>() is { IsClosed: false })
            return Tap("talk", Stage.Input.ScreenSize / 2, 2);
        if (Stage.FindAll<Dialog>().LastOrDefault(dialog => !dialog.IsClosed) is { } dialog)
        {
            // One reads before one presses.
            if (lastSeen != dialog)
            {
                lastSeen = dialog;
                return 1.5f;
            }
            var buttons = Stage.FindAll<Button>().Where(button => button.Object.GetAbove<Dialog>() == dialog).ToArray();
            // Has to come before the search for a big button, which could otherwise be tapped
            // although resources are missing.
            if (dialog is BuildingWindow { HasEnoughResources: false } && Stage.FindAll<TutorialItem>().Find(item => item.Uid == TutorialUid.MissingResource) is { } missing)
                return Tap("what is missing", Area.Of(missing.Object), 2);
            // Continued by a direct call, so neither Did nor Taps tells of it.
            if (dialog is NoCompleteCollectionWindow travel)
            {
                travel.Continue();
                return 1;
            }
            // Who can't pay goes on without.
            if (dialog is PurchaseDialog { PurchaseId: var id } && !Stage.Container.Get<IPayable>().CheckCost(Stage.Container.Get<LibPurchase>()[id]!.Cost)
                && Array.Find(buttons, button => button.Object.Name is "NO_MOVES_GIVE_UP" or "icon_close") is { } without)
                return Tap("can't pay", Area.Of(without.Object), 1);
            // A big button comes first, then the closing icon; without either the middle of the
            // screen is tapped.
            var wanted = buttons.FirstOrDefault(button => button.Object.Parent?.Name == nameof(Widgets.BigButton)) ?? buttons.FirstOrDefault(button => button.Object.Name == "icon_close");
            return wanted is null ? Tap($"{dialog.GetType().Name}: anywhere", Stage.Input.ScreenSize / 2, 1) : Tap($"{dialog.GetType().Name}: {wanted.Object.Name}", Area.Of(wanted.Object), 1);
        }
        if (Stage.SceneContainer.Find<Board>() is { } board)
        {
            // Without a hint the board is asked again after 0.2 s. While there is a board, nothing
            // below is reached.
            if (new M3TestAdapter(board).HintedMove is not { } move)
                return 0.2f;
            var from = Camera.Main(Stage)!.WorldToScreen(board.Positions.GetCellCenterPosition(move.Cell));
            var to = Camera.Main(Stage)!.WorldToScreen(board.Positions.GetCellCenterPosition(move.Cell + move.Direction));
            return Drag(from, to);
        }
        // Only the first touch of a solution is made; the next turn solves again from the parts'
        // new states. An inactive puzzle or an empty solution waits 0.5 s.
        if (Stage.SceneContainer.Find<PuzzleDispatcher>() is { Current: { } puzzle })
            return puzzle.IsActive && new PuzzleSolver(puzzle.Place).Solve([.. puzzle.Parts.Select(part => part.CurrentState)]) is { Length: > 0 } touches
                ? Tap("puzzle", Camera.Main(Stage)!.WorldToScreen(puzzle.Parts[touches[0]].Middle), 1.5f) : 0.5f;
        // A missing controller counts as busy too: only one that reports no active actions lets
        // the turn go on.
        if (Stage.Container.Get<IActionContainer>().HasData || Stage.SceneContainer.Find<IVisualActionsController>() is not { HasActiveActions: false })
            return 0.3f;
        if (Stage.Find<PopUpController>() is { } price)
            return Tap("price", Area.Of(price.Object), 2);
        // What lies under the HUD can't be tapped.
        foreach (var marker in Stage.FindAll<MarkerController>())
            if (Area.Of(marker.Object.Child("Face")!).ScreenBounds.Centre is var at && Screen.Contains(at) && MapSign.IsAt(Stage, at))
                return Tap("marker", at, 1.5f);
        if (Stage.Find("QuestMarker") is { } quest)
            return Tap("quest", Area.Of(quest), 2);
        return 0.5f;
    }

    Rect Screen => new(0, 0, Stage.Input.ScreenSize.X, Stage.Input.ScreenSize.Y);

    float Tap(string what, Area area, float rest) => Tap(what, area.ScreenBounds.Centre, rest);

    float Drag(Vector2 from, Vector2 to)
    {
        (Did, Taps) = ("move", Taps + 1);
        // The window advances after each change of input, so press, halfway point, end and release
        // come at separate moments; the press lasts 0.05 + 0.03 + 0.03 = 0.11 s.
        Stage.Input.Press(from);
        window.Skip(0.05f);
        Stage.Input.Pointer = (from + to) / 2;
        window.Skip(0.03f);
        Stage.Input.Pointer = to;
        window.Skip(0.03f);
        Stage.Input.Release();
        window.Skip(1 / 60f);
        return 0.7f;
    }

    /// <summary>
    /// The parameter hides the field of the same name: its value goes back through Act to Step,
    /// which stores it.
    /// </summary>
    float Tap(string what, Vector2 at, float rest)
    {
        (Did, Taps) = ($"{what} at {at.X:0}, {at.Y:0}", Taps + 1);
        Stage.Input.Press(at);
        window.Skip(0.05f);
        Stage.Input.Release();
        window.Skip(1 / 60f);
        return rest;
    }
}
