namespace Cloudlift.Game.Match3;

/// A goal: its place in the level's list and its kind as a number. The moves are a goal too, with index 100 and kind -1.
public record struct MissionGoalComponent(int Index, int IntTag);
/// What is left to collect; on the moves goal, the moves left.
public record struct GoalAmountComponent(int Value);
public record struct GoalInitialAmountComponent(int Value);
public struct MissionGoalActive;
/// Also on the marker entity that exists once the mission is set.
public struct MissionGoalDone;
/// The moves.
public struct GoalMoveComponent;
/// Collected items fly to their counter before they count.
public struct GoalFlyComponent;
/// Exists while one is flying.
public struct GoalFlyBolideMarker;

/// Moves to add.
public record struct ExtraMoveComponent(int MoveCount);
/// A move was spent in this frame.
public struct MoveProgressComponent;

/// The level's state: made when play begins.
public struct StateMachineComponent;
/// Beside it once the level is won.
public struct FinishStateComponent;
