using Cloudlift.Engine.Assets;

namespace Cloudlift.Game.Match3.Tutorials;

/// What a player can do on a board, and is told once.
/// Saves know them by their place here: new ones come last.
public enum BoardSkill { None, Swap, TapBomb, SwapBombs, MiniHammer, Gloves, BonusBar, Rooms }

/// What a step lights. It begins as soon as that is there.
public enum LessonPlace
{
    None,
    /// The move that the board itself would hint.
    Move,
    /// One that a tap sets off.
    Bomb,
    /// Two bombs side by side.
    TwoBombs,
    /// Nothing; but the level has gone on to its next room.
    NextRoom,
    // What stands beside the board, see M3TutorialTarget.
    MiniHammer, Gloves, BonusBar,
}

/// What the player does to end a step.
public enum LessonEnd
{
    /// Any tap or swap.
    Touch,
    /// A press on the control that is lit. Whoever goes on playing instead has heard it too.
    Press,
    /// A tap on the bomb that is lit.
    Tap,
    /// A swap of the two that are lit.
    Swap,
    /// Any swap that counts as a move.
    AnySwap,
}

/// A lesson on the board: a file of content/lessons/board. The table tutorialM3 says in which levels it is given.
public sealed class BoardLesson
{
    static readonly JsonFile Format = new();

    public BoardLessonStep[] Steps { get; set; } = [];

    /// A mistake leaves as an InvalidDataException that names its place.
    public static BoardLesson Parse(string text, string name) => Format.Parse<BoardLesson>(text, name);
}

public sealed class BoardLessonStep
{
    /// Whoever can do it already is not told.
    public BoardSkill Teaches { get; set; }
    public LessonPlace At { get; set; }

    /// The key of at most seven words.
    public string Say { get; set; } = "";
    public LessonEnd Ends { get; set; }

    public bool IsAtControl => At >= LessonPlace.MiniHammer;

    /// What can't be taught so; null when all is well.
    public string? Mistake => (Ends, At) switch
    {
        _ when Teaches == BoardSkill.None => "A step says what it \"teaches\", so that nobody is told twice",
        _ when Say == "" => "A step has words to \"say\"",
        (LessonEnd.Press, _) when !IsAtControl => "Only a control can be pressed",
        (LessonEnd.Tap, not LessonPlace.Bomb) => "Only a bomb can be tapped",
        (LessonEnd.Swap or LessonEnd.AnySwap, not (LessonPlace.Move or LessonPlace.TwoBombs)) => "Only a move or two bombs can be swapped",
        _ => null,
    };
}
