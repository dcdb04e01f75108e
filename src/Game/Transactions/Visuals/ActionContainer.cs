using System.Globalization;
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Game.Model;
using Cloudlift.Game.Saves;

namespace Cloudlift.Game.Transactions;

/// What transactions have done and the map hasn't played yet, in the order in which to play it.
public interface IActionContainer
{
    /// Something was added. Raised in the middle of the transaction that did it.
    event Action? OnDataUpdated;

    bool HasData { get; }

    /// The step that plays is cut short, and the following ones are played at once, until the marker has been taken.
    bool IsSkipActive { get; }

    bool QueueHaveTouchBlockers { get; }

    /// A scene or a picture story is still to come: nobody may tell before what it shows.
    bool HasSceneAhead { get; }

    /// Instant: whatever still waits is skipped first.
    void AddVisualData(IReadOnlyCollection<ActionDataBase> actions, bool instant);
    void AddVisualData(ActionDataBase action, bool instant);

    /// Takes the next one out; none when all have been played.
    ActionDataBase? GetActionData();

    /// All that still waits, the next one first.
    IEnumerable<ActionDataBase> Waiting { get; }

    /// Looks for the first of a kind and leaves it where it is.
    bool TryGetActionData(VisualActionType type, [System.Diagnostics.CodeAnalysis.NotNullWhen(true)] out ActionDataBase? action);

    /// The player has seen it to its end. Talks and picture stories that haven't come so far are told again when the game starts.
    void OnPlayed(ActionDataBase action);
}

public sealed class ActionContainer(Storage? storage = null) : BaseModel, IActionContainer
{
    /// What is added together is played in this order; everything else comes first.
    static readonly Dictionary<VisualActionType, int> actionOrder = new()
    {
        [VisualActionType.QuestAutoNavigate] = 2,
        [VisualActionType.QuestPanelAutoNavigate] = 3,
        [VisualActionType.ShowRoute] = 4,
        [VisualActionType.ShowQuestRoute] = 4,
        [VisualActionType.ShowPointRoute] = 4,
        [VisualActionType.NavigateToPlayer] = 5,
    };

    readonly Queue<ActionDataBase> actionDataQueue = [];
    readonly UntoldStorage? untold = storage is null ? null : new(storage);
    readonly Dictionary<ActionDataBase, int> places = new(ReferenceEqualityComparer.Instance); // in the untold story

    int skipRefCount; // markers in the queue

    public event Action? OnDataUpdated;

    public bool HasData => actionDataQueue.Count > 0;
    public IEnumerable<ActionDataBase> Waiting => actionDataQueue;
    public bool IsSkipActive => skipRefCount > 0;

    public bool QueueHaveTouchBlockers
    {
        get
        {
            foreach (var action in actionDataQueue)
                if (action.BlocksTouch)
                    return true;
            return false;
        }
    }

    public bool HasSceneAhead
    {
        get
        {
            foreach (var action in actionDataQueue)
                if (action is ActionsContainerActionData or ShowComicsActionData or GoodNightActionData)
                    return true;
            return false;
        }
    }

    public override void Init()
    {
        untold?.Fill();
        foreach (var (place, part) in untold?.parts.OrderBy(part => part.Key).ToArray() ?? [])
            if (FromStory(part.Type, part.Content) is { } action)
            {
                places[action] = place;
                actionDataQueue.Enqueue(action);
            }
    }

    public void AddVisualData(ActionDataBase action, bool instant) => AddVisualData([action], instant);

    public void AddVisualData(IReadOnlyCollection<ActionDataBase> actions, bool instant)
    {
        if (actions.Count == 0)
            return;
        if (instant)
        {
            skipRefCount++;
            actionDataQueue.Enqueue(new SkipStopActionData());
        }
        foreach (var action in JoinTalks(ScenesFirst(actions.OrderBy(action => actionOrder.GetValueOrDefault(action.Type)))))
        {
            actionDataQueue.Enqueue(action);
            Remember(action);
        }
        OnDataUpdated.Tell();
    }

    /// A scene shows how a thing changes: what the thing gives for that bursts out when it has been seen.
    static List<ActionDataBase> ScenesFirst(IEnumerable<ActionDataBase> actions)
    {
        var (ordered, gifts) = (new List<ActionDataBase>(), new List<ActionDataBase>());
        foreach (var action in actions)
        {
            if (action is ShowRewardActionData or ShowCollectionOnDropActionData)
            {
                gifts.Add(action);
                continue;
            }
            // Its music begins before it.
            if (action is not (StartMusicActionData or ActionsContainerActionData))
                GiveNow();
            ordered.Add(action);
            if (action is ActionsContainerActionData)
                GiveNow();
        }
        GiveNow();
        return ordered;

        void GiveNow()
        {
            ordered.AddRange(gifts);
            gifts.Clear();
        }
    }

    /// Who has more to say when the story has gone on a step goes on talking: what nobody sees of that step comes after it.
    static List<ActionDataBase> JoinTalks(IEnumerable<ActionDataBase> actions)
    {
        var (joined, talk) = (new List<ActionDataBase>(), -1);
        foreach (var action in actions)
        {
            if (action is TalkDialogActionData next && talk >= 0)
            {
                var last = (TalkDialogActionData)joined[talk];
                joined[talk] = last with { DialogIds = [.. last.DialogIds, .. next.DialogIds] };
                continue;
            }
            talk = action is TalkDialogActionData ? joined.Count : action is SetGroupActionData or QuestPanelActionData ? talk : -1;
            joined.Add(action);
        }
        return joined;
    }

    public ActionDataBase? GetActionData()
    {
        if (!actionDataQueue.TryDequeue(out var next))
            Log.Error("Incorrect operation on Empty Action Queue");
        if (next is SkipStopActionData)
            skipRefCount--;
        return next;
    }

    public bool TryGetActionData(VisualActionType type, [System.Diagnostics.CodeAnalysis.NotNullWhen(true)] out ActionDataBase? action)
    {
        action = actionDataQueue.FirstOrDefault(queued => queued.Type == type);
        return action != null;
    }

    // ---- What must not be lost when the game is closed before it was told

    void Remember(ActionDataBase action)
    {
        if (untold is null || ToStory(action) is not { } content)
            return;
        var place = untold.parts.Select(part => part.Key).DefaultIfEmpty().Max() + 1;
        places[action] = place;
        untold.parts[place] = ((int)action.Type, content);
    }

    public void OnPlayed(ActionDataBase action)
    {
        if (places.Remove(action, out var place))
            untold!.parts.Remove(place);
    }

    static string? ToStory(ActionDataBase action) => action switch
    {
        TalkDialogActionData talk => string.Join(',', talk.DialogIds),
        ShowComicsActionData comics => string.Join(',', comics.ImagesSource),
        GoodNightActionData => "",
        _ => null,
    };

    static ActionDataBase? FromStory(int type, string content) => (VisualActionType)type switch
    {
        VisualActionType.TalkDialog => new TalkDialogActionData([.. content.Split(',').Select(id => int.Parse(id, CultureInfo.InvariantCulture))]),
        VisualActionType.ShowComics => new ShowComicsActionData(content.Split(',')),
        VisualActionType.GoodNight => new GoodNightActionData(),
        _ => null,
    };
}
