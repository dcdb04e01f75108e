namespace Cloudlift.Game;

/// Takes how far the player comes in the tutorials, for the statistics.
public interface ITutorialAnalyticsController
{
    void TutorialEvent<T>(T data);
}

public enum TutorialType { Exploration, ExplorationSubStep, Match3 }

public enum ActionType { Start, End }

/// A tutorial, or a step of one on the map, has begun or ended.
public readonly record struct AnalyticsTutorial(int QuestId, int MissionId, int TutorialId, TutorialType TutorialType, ActionType ActionType, int StepId);

/// A step of a tutorial on the board.
public readonly record struct AnalyticsTutorialStep(int TutorialId, TutorialType TutorialType, int Step);
