namespace Cloudlift.Game.Match3;

/// One a level. The time is in microseconds since 1970, 0 before the start was counted.
public record struct CoreAnalyticsComponent(long SessionStartTs, int MissionId, int StepsSpend, int CurrentSteps);

/// The level began (0) or ended (1). The reason is an AnalyticFailReason.
public record struct AnalyticMissionActionComponent(int ActionType, int FailReason, int IsWin)
{
    /// 1 once the figures of the end are written.
    public int IsReadyToFinish { get; set; }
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
