using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Extra moves were bought: what was left of the first three goals at that moment. IdentId names the try.
public readonly record struct M3MovesBuyData(int MissionId, int StepsSpend, int Goal_1, int Goal_2, int Goal_3, long IdentId);

/// Answers who asks for the figures of the level: notes when it began, and how it stood when it ended.
public sealed class AnalyticSystem : BoardSystem
{
    Query coreAnalytics = null!, missionAction = null!, movesBuyAction = null!, goals = null!, counters = null!;

    /// For whoever reports to the server.
    public event Action<M3MovesBuyData>? OnM3MovesBuy;

    protected override void Created()
    {
        coreAnalytics = Require<CoreAnalyticsComponent>();
        missionAction = Find<AnalyticMissionActionComponent>();
        movesBuyAction = Find<AnalyticMovesBuyComponent>();
        goals = Find<AnalyticGoalComponent>();
        counters = Find<AnalyticCollectComponent>();
    }

    protected override void Update(float delta)
    {
        foreach (var entity in missionAction)
            if (World.Get<AnalyticMissionActionComponent>(entity).ActionType == AnalyticMissionAction.Start)
            {
                World.Get<CoreAnalyticsComponent>(coreAnalytics.First).SessionStartTs =
                    (DateTime.UtcNow - DateTime.UnixEpoch).Ticks / TimeSpan.TicksPerMicrosecond;
                World.Destroy(entity);
            }
            else if (!World.Get<AnalyticMissionActionComponent>(entity).IsReadyToFinish)
            {
                // A level that was left before the first move has no figures.
                if (World.Get<CoreAnalyticsComponent>(coreAnalytics.First).StepsSpend > 0)
                    WriteFigures();
                World.Get<AnalyticMissionActionComponent>(entity).IsReadyToFinish = true;
            }

        if (movesBuyAction.IsEmpty)
            return;
        World.Destroy(movesBuyAction);
        ReportMovesBuy();
    }

    void WriteFigures()
    {
        foreach (var entity in goals)
            if (World.Get<AnalyticGoalComponent>(entity) is { GoalId: > 0 } goal)
                Board.Statistics.AddGoal(goal.GoalId, Math.Max(0, goal.GoalLeft));
        foreach (var entity in counters)
            if (World.Get<AnalyticCollectComponent>(entity) is { Count: > 0 } counter)
                Board.Statistics.Add(counter.Id, counter.Count);
    }

    void ReportMovesBuy()
    {
        Span<int> left = stackalloc int[3];
        var slot = 0;
        foreach (var entity in goals)
            if (slot < left.Length && World.Get<AnalyticGoalComponent>(entity) is { GoalId: > 0 } goal)
                left[slot++] = Math.Max(0, goal.GoalLeft);
        var level = World.Get<CoreAnalyticsComponent>(coreAnalytics.First);
        OnM3MovesBuy?.Invoke(new(level.MissionId, level.StepsSpend, left[0], left[1], left[2], level.SessionStartTs));
    }
}
