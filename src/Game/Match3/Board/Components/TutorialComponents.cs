namespace Cloudlift.Game.Match3;

// How the board and its tutorials talk.

public struct TutorialStartComponent;
public struct TutorialActiveComponent;
public struct TutorialEndComponent;
public record struct TutorialStepEndComponent(float Delay);
public record struct TutorialSwipeComponent(Cell StartPosition, Cell EndPosition);
public record struct TutorialDoubleClickComponent(Cell ClickPosition);
