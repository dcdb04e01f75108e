using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Library;
using Cloudlift.Game.Match3;
using Cloudlift.Game.Model;
using Cloudlift.Game.Transactions;

namespace Cloudlift.Game.Session;

/// One attempt at one level, from the wish to play it until the player is back on the map. It is kept while scenes change.
/// Here stands what the board and the windows know of it; GameSession.States.cs tells how it goes.
public sealed partial class GameSession(int missionId) : Component, ILevelSession, IUpdated
{
    public const string GameSessionObjectName = "sessionData";
    const int MaxReward = 5, WinStreak = 1;

    [Inject] readonly IMission mission = null!;
    [Inject] readonly IPayable payable = null!;
    [Inject] readonly ITimeBoosters timeBoosters = null!;
    [Inject] readonly LibMissions libMission = null!;
    [Inject] readonly LibBooster libBooster = null!;
    [Inject] readonly IEventSchedulerModel eventSchedulerModel = null!;
    [Inject] readonly IEventsModel eventsModel = null!;
    [Inject] readonly ILibEventTypes eventTypes = null!;
    [Inject] readonly ITransactionController transactionController = null!;

    string stateName = "(none)";

    public event Action? OnSkin;

    public int MissionId => missionId;
    public int Difficulty => libMission[missionId]?.Difficulty ?? 0;
    public SkinTone SkinTone => mission.SkinTone;

    /// The player is short of energy for something on the map, and a level is how to get it.
    public bool IsNoEnergyStart { get; private init; }

    public IReadOnlyList<M3Booster> BoosterItems { get; private set; } = [];
    public IReadOnlyList<LibEventInstance> Events { get; private set; } = [];

    /// How often the moves have run out.
    public int RebuyMovesCount { get; private set; }

    public int FinalReward { get; set => field = Math.Clamp(value, 0, MaxReward); }

    // ---- Beginning and end

    /// The player wants to play. Whoever is about to already goes on with that.
    public static GameSession CreateStartSession(Stage stage, int missionId, bool isNoEnergyStart = false) =>
        stage.Find<GameSession>() ?? Create(stage, new GameSession(missionId) { IsNoEnergyStart = isNoEnergyStart });

    /// Once more, right from the board.
    void CreateNextSession(IReadOnlyList<BoosterType> boosters)
    {
        KillSession();
        Create(Stage, new GameSession(missionId) { isNext = true }).SetBoosters(boosters);
    }

    static GameSession Create(Stage stage, GameSession session)
    {
        stage.Keep(stage.Place(new SceneObject(GameSessionObjectName, session)));
        return session;
    }

    void KillSession() => Object.Destroy();

    protected override void Created()
    {
        Stage.Container.Bind<ILevelSession>(this);
        eventSchedulerModel.UpdateActiveEventsList();
        Events = eventSchedulerModel.GetActiveEventsList();
    }

    protected override void Started() => Run(isNext ? MissionStart() : EnterMission());

    protected override void Destroyed()
    {
        if (Stage.Container.Find<ILevelSession>() == this)
            Stage.Container.Unbind<ILevelSession>();
    }

    // ---- What the board asks

    public void ChangeSkinTone()
    {
        transactionController.StartTransaction(new M3SkinChangeTransaction());
        OnSkin?.Tell();
    }

    public IReadOnlyList<RebuyRewardType> GetEventBoosters()
    {
        var boosters = new List<RebuyRewardType>();
        foreach (var instance in Events)
        {
            if (!eventTypes.Contains(instance.TypeId))
            {
                Log.Error($"[{nameof(GameSession)}.{nameof(GetEventBoosters)}] event {instance.Id} is of unknown type {instance.TypeId}");
                continue;
            }
            var step = eventsModel.ContainsInstanceInSave(instance.Id)
                ? eventsModel.GetStepByProgress(instance.TypeId, eventsModel.ReadVisualProgress(instance.Id))
                : eventsModel.GetStepByIndex(instance.TypeId, eventTypes.GetType(instance.TypeId).StartStepIndex);
            foreach (var item in step?.FieldItems ?? [])
                boosters.AddRange(Enumerable.Repeat(RebuyRewardHelper.TypeByName(item.Name), item.Count));
        }
        return boosters;
    }

    /// What the win streak puts on the board, and won't any more after a defeat.
    IReadOnlyList<PurchaseFieldItem> StreakToLose =>
        Events.FirstOrDefault(instance => instance.TypeId == WinStreak) is { } streak && eventsModel.ContainsInstanceInSave(streak.Id)
        && eventsModel.GetStepByProgress(WinStreak, eventsModel.ReadLogicProgress(streak.Id)) is var step
            && step.Index > eventTypes.GetType(WinStreak).StartStepIndex
            ? step.FieldItems ?? [] : [];

    void SetBoosters(IReadOnlyList<BoosterType> boosters) => BoosterItems =
    [
        .. boosters.Select(type => new M3Booster(type,
            timeBoosters.IsBoosterActive(libBooster.ItemIdByBoosterType(type)) ? BoosterUsePlace.Time : BoosterUsePlace.Start)),
    ];

    void Note(string state)
    {
        Log.Info($"{Time.Frame}. {nameof(GameSession)}: {stateName} >> {state}");
        stateName = state;
    }
}
