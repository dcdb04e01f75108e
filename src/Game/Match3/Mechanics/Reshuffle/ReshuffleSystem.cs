using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Mixes the colours of a board without moves. When that has been done too often in a row, the level is lost.
public sealed class ReshuffleSystem : BoardSystem
{
    readonly List<Cell> cells = [];
    Query noMove = null!, attempts = null!, process = null!, needMoveCheck = null!, idle = null!, openGoals = null!, flyingToGoals = null!, items = null!;
    ShuffleFlight? flight;

    protected override void Created()
    {
        RequireMainLoop();
        idle = Require<IdleComponent>();
        noMove = Require<HasNoMoveComponent>();
        attempts = Require<ReshuffleAttemptComponent>();
        process = Find<ReshuffleProcessComponent>();
        needMoveCheck = Find<NeedMoveCheck>();
        openGoals = Find(Goals.Open);
        flyingToGoals = Find<GoalFlyBolideMarker>();
        items = Find(Match.All<SimpleItemComponent, ItemMovableComponent, FieldItemComponent, AccessibleComponent>()
            .None<ItemMovingComponent, ReshuffleBlockComponent>());
    }

    protected override void Update(float delta)
    {
        if (process.IsEmpty)
        {
            // What is still flying may be the last thing needed.
            if (!openGoals.IsEmpty && flyingToGoals.IsEmpty)
                Start();
            return;
        }
        if (openGoals.IsEmpty && flight == null)
        {
            World.Destroy(process);
            Board.Mission.OnFinishFieldReshuffle();
            return;
        }
        if ((World.Get<ReshuffleProcessComponent>(process.First).Delay -= delta) > 0)
            return;
        flight ??= Mix();
        if (flight.IsOver)
        {
            Sounds.Invoke(M3SoundEvent.MoveEnd);
            Finish();
        }
    }

    void Start()
    {
        ref var left = ref World.Get<ReshuffleAttemptComponent>(attempts.First);
        if (left.Count <= 0)
        {
            Lose();
            return;
        }
        left.Count--;
        Board.Mission.OnStartFieldReshuffle();
        Board.Views.Banners.ShowHintAnim();
        World.Create(new ReshuffleProcessComponent(Setting(M3Setting.ShuffleDelay)));
    }

    void Lose()
    {
        World.Create(new AnalyticMissionActionComponent(AnalyticMissionAction.End, AnalyticFailReason.Reshuffle));
        // Without them this system never runs again: the level is lost once.
        World.Destroy(attempts);
        Finish();
        Board.Mission.ShowDefeat();
    }

    /// The items exchange their cells. Whatever lines up by that is matched when they have arrived.
    ShuffleFlight Mix()
    {
        Sounds.Invoke(M3SoundEvent.Swipe);
        FindCells(items, cells);
        Board.Random.Shuffle(cells);
        return Board.Flights.CreateShuffle(items.ToArray(), [.. cells]);
    }

    void Finish()
    {
        flight = null;
        World.Destroy(noMove);
        World.Destroy(process);
        World.Destroy(needMoveCheck);
        World.Destroy(idle);
        Board.Mission.OnFinishFieldReshuffle();
    }
}
