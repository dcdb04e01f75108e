namespace Cloudlift.Game.Match3;

/// One a level. The time is in microseconds since 1970, 0 before the start was counted; it is also the number of this try.
public record struct CoreAnalyticsComponent(long SessionStartTs, int MissionId, int StepsSpend, int CurrentSteps);

public enum AnalyticMissionAction { Start, End }

/// How a level ended: won, broken off by the game, left by the player, out of moves, or out of possible moves.
public enum AnalyticFailReason { Win, System, Exit, Fail, Reshuffle }

/// Tells AnalyticSystem that the level began or ended. The end stays on the board: its figures stand in Board.Statistics
/// as soon as IsReadyToFinish is set.
public record struct AnalyticMissionActionComponent(AnalyticMissionAction ActionType,
    AnalyticFailReason FailReason = AnalyticFailReason.Win, bool IsWin = false)
{
    public bool IsReadyToFinish { get; set; }
}

/// Extra moves were bought.
public struct AnalyticMovesBuyComponent;

/// On each goal, kept equal to what is left of it.
public record struct AnalyticGoalComponent(int GoalType, int GoalId, int GoalLeft);

/// The number under which an item's kind is counted, 0 for none.
public record struct AnalyticIdComponent(int Id);
/// One counter a number.
public record struct AnalyticCollectComponent(int Id, int Count);
public struct AnalyticProcessedComponent;
/// The key under which combos are counted.
public struct AnalyticComboComponent;
