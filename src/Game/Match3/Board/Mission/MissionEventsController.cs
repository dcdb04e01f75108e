using Cloudlift.Engine.Entities;
using Cloudlift.Game.Library;

namespace Cloudlift.Game.Match3;

/// The level's goals and moves. Board systems count them on their entities and report here; here it is decided when the level is over.
public sealed class MissionEventsController : IMissionEvents
{
    const int MovesIndex = 100, NoKind = -1;

    /// Seconds from the decision to the news, for the eye to see what has happened. A victory is seen when the last goal is reached:
    /// its time runs from then on, while the board comes to rest.
    const float DialogShowDelay = 1, VictoryDelay = 0.8f;

    /// Counted on the board itself, not by flights to their counters.
    static readonly VisualTags[] CountedInPlace = [VisualTags.Carpet, VisualTags.Bush, VisualTags.Mist, VisualTags.Foam, VisualTags.Ice];

    readonly Board board;
    bool missionComplete;
    float? untilEnd;
    float doneAt;

    internal MissionEventsController(Board board) => this.board = board;

    public event Action<int>? OnMoveChanged;
    public event Action<int, int>? OnGoalChanged;
    public event Action<bool, bool>? OnMissionComplete;
    public event Action? OnMissionGoalsDone;
    public event Action? OnStartReshuffle;

    public bool IsShuffling { get; private set; }
    public int MovesCount { get; private set; } = -1;
    public bool IsWon { get; private set; }
    public int RemainMovesCount { get; private set; } = -1;
    public int RemainBoosterCount { get; private set; } = -1;

    World World => board.World;

    // ---- Set once a level

    public void SetMissionInfo(IReadOnlyList<LevelGoalScheme> goals, int moves)
    {
        missionComplete = IsWon = false;
        OnMissionMovesChanged(moves);
        board.ItemTypes.Goals.Clear();
        for (var index = 0; index < goals.Count; index++)
        {
            CreateGoal(index, goals[index].ItemType, goals[index].Count);
            OnGoalsChanged(index, goals[index].Count);
        }
        World.Add(World.Create(new MissionGoalComponent(MovesIndex, NoKind), new GoalAmountComponent(moves), new MissionGoalActive(), new GoalMoveComponent()),
            new GoalInitialAmountComponent(moves));
        World.Create(new MissionGoalDone());
    }

    void CreateGoal(int index, VisualTags kind, int amount)
    {
        if (board.Kinds.GetTypeByTag(kind) is not { } type)
            return;
        var goal = World.Create(new MissionGoalComponent(index, (int)kind), new MissionGoalActive(),
            new GoalAmountComponent(amount), new GoalInitialAmountComponent(amount));
        board.Kinds.SetBehavioursEntity(World, goal, kind);
        World.Add(goal, new TagDataComponent(kind));
        World.Add(goal, type);
        board.ItemTypes.Goals.Add(type);
        if (!CountedInPlace.Contains(kind))
            World.Add<GoalFlyComponent>(goal);
        World.Add(goal, new AnalyticGoalComponent(0, board.Kinds.GetAnalyticId(type), amount));
    }

    // ---- Reported by the board

    /// Every frame; news only when the number is another one.
    public void OnMissionMovesChanged(int count)
    {
        if (count == MovesCount)
            return;
        MovesCount = count;
        OnMoveChanged?.Invoke(count);
    }

    public void OnGoalsChanged(int index, int count) => OnGoalChanged?.Invoke(index, count);

    /// No goal is open any more. Only the first report counts.
    public void OnGoalsDone()
    {
        if (IsWon)
            return;
        (IsWon, doneAt) = (true, board.Now);
        RemainMovesCount = MovesCount;
        RemainBoosterCount = World.Query<BombTypeComponent, FieldItemComponent>().Count;
        OnMissionGoalsDone?.Invoke();
    }

    public void OnStartFieldReshuffle()
    {
        OnStartReshuffle?.Invoke();
        IsShuffling = true;
    }

    public void OnFinishFieldReshuffle() => IsShuffling = false;

    // ---- The end

    public void CheckMissionComplete()
    {
        if (missionComplete || !IsOver)
            return;
        missionComplete = true;
        // Another one may still be waiting, from before a pause: the end is told once.
        untilEnd ??= IsWon ? doneAt + VictoryDelay - board.Now : DialogShowDelay;
    }

    public void ShowDefeat() => OnMissionComplete?.Invoke(false, true);

    public void ResetFinished() => missionComplete = false;

    bool IsOver => IsWon || MovesCount == 0;

    /// The last move has come to nothing more. The player hears of it a little later.
    internal bool IsOutOfMoves => !IsWon && MovesCount == 0 && !MayStillWin;

    /// The last move is not over yet: what it collected flies to its goal, or a group that waited has set the board in motion again.
    bool MayStillWin => World.Query<IdleComponent>().IsEmpty || !World.Query<ItemInWaitingGroupComponent>().IsEmpty || IsAnythingFlyingToGoals;

    bool IsAnythingFlyingToGoals
    {
        get
        {
            for (var i = 0; i < board.Flights.Flying.Count; i++)
                if (board.Flights.Flying[i] is GoalFlight)
                    return true;
            return false;
        }
    }

    /// After each update of the board. The wait stands still while the board is paused.
    internal void Update(float delta)
    {
        if (untilEnd is not { } left || board.LifeTime.Phase != ComponentType.Of<LtMainLoopComponent>())
            return;
        untilEnd = left - delta;
        if (untilEnd > 0 || (!IsWon && MayStillWin))
            return;
        untilEnd = null;
        // Moves may have come meanwhile, or the last thing collected may have reached its goal.
        if (IsOver)
            OnMissionComplete?.Invoke(IsWon, false);
    }

    // ---- Bought and given

    public void AddMoves(int count)
    {
        missionComplete = false;
        OnMissionMovesChanged(MovesCount + count);
        World.Create(new ExtraMoveComponent(count));
    }

    public void AddItems(IEnumerable<RebuyRewardType> types)
    {
        foreach (var type in types)
            World.Create(new RebuyRewardComponent(type));
    }
}
