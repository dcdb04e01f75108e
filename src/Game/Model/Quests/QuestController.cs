/*
 * Takes the quests of the current episode from Available through Pending and Active to Completed,
 * in memory and in the save. The storages are filled first; IQuestController.Init then rebuilds
 * the quests from them once the map is ready. After that, reported changes lead to
 * CheckActiveQuestsComplete, which measures the tasks, takes out finished quests, chooses the next
 * ones and hands the outcome to IQuestSteps. OnQuestStart and OnQuestCompleted are the way in for
 * transactions. Because such calls nest, states, activeQuests and starting are brought up to date
 * before the steps run.
 */
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Injection;
using Cloudlift.Game.Library;
using Cloudlift.Game.Saves;

namespace Cloudlift.Game.Model;

/// Looks at the active quests whenever items or the map have changed, completes what is done, and starts what has
/// become possible. All of that happens by transactions, whose own changes bring it back here in the middle.
public sealed class QuestController(Storage database) : BaseModel, IQuestControllerInternal
{
    const int MaxActiveQuest = 3;

    /// <summary>
    /// Shared, so nothing may be added to it: FindAvailableQuests swaps it for a new list before
    /// its first Add.
    /// </summary>
    static readonly List<int> NoQuests = [];
    static readonly TaskProgress[] NoTasks = [];

    [Inject] readonly LibQuestItems libQuestItems = null!;
    [Inject] readonly IQuestSteps steps = null!;
    [Inject] readonly IChapter chapter = null!;
    [Inject] readonly IPlayer player = null!;

    readonly QuestStorage saved = new(database); // the active and the completed ones
    readonly CompletedTaskStorage completedTasks = new(database);

    /// <summary>
    /// Keeps the order of the library, which decides who gets a free place first.
    /// </summary>
    readonly OrderedDictionary<int, QuestState> states = []; // of the current episode's quests
    /// <summary>
    /// These hold a place already, so that a nested look can't give it away a second time.
    /// </summary>
    readonly List<int> starting = []; // chosen, and not active yet
    readonly Dictionary<int, TaskProgress> activeTasks = []; // as last seen

    ActiveQuest[] activeQuests = []; // replaced, never changed: listeners may walk it while quests come and go
    TaskProgress[] unfinished = NoTasks; // of activeTasks
    bool isMapReady;
    bool enableCheckQuests = true;
    CommonRequirementChecker checker = null!;
    /// <summary>
    /// One meter for all tasks: its results must be read before the next Measure begins.
    /// </summary>
    ProgressRequirementVisitor meter = null!;

    public event Action? OnActiveQuestChanged;
    public event Action<IReadOnlyList<TaskProgress>, IReadOnlyList<TaskProgress>>? OnTaskChanged;

    public override void Init()
    {
        saved.Fill();
        completedTasks.Fill();
    }

    /// <summary>
    /// The checker only says yes or no and serves the start requirements; the meter counts, and
    /// serves the end requirements of tasks.
    /// </summary>
    [Inject] void Prepare(Container container, CommonCheckerFactory checkerFactory)
    {
        checker = checkerFactory.Create(VisitorFlags.All);
        meter = container.Create<ProgressRequirementVisitor>();
        database.Undo.TakenBack += ReturnToSave;
    }

    public IReadOnlyList<ActiveQuest> ActiveQuests => activeQuests;
    public bool StartFirstEpisodeQuest { get; private set; }

    /// <summary>
    /// A quest outside the current episode gives None, which is -1, and requirements on quest
    /// states compare with that number.
    /// </summary>
    public QuestState GetQuestState(int questId) => states.GetValueOrDefault(questId, QuestState.None);
    public bool IsQuestComplete(int questId) => GetQuestState(questId) == QuestState.Completed;
    public bool IsQuestVisibleInPanel(int questId) => libQuestItems[questId] is { ShowInPanel: true };
    public void ResetFirstEpisodeQuest() => StartFirstEpisodeQuest = false;

    public int GetQuestForRequirement(IRequirementVisitor visitor)
    {
        foreach (var quest in activeQuests)
            foreach (var task in quest.Progress)
                if (libQuestItems.GetTaskInfo(quest.QuestId, task.TaskId)?.EndRequirement.MeetsAny(visitor) == true)
                    return quest.QuestId;
        return -1;
    }

    /// <summary>
    /// Reached only through the interface; the public Init is another method, which fills the
    /// storages and has to run before this one.
    /// </summary>
    void IQuestController.Init()
    {
        isMapReady = true;

        // What is found complete now is saved together with what follows from it.
        database.StartTransaction(TransactionSource.Transaction);
        try
        {
            // The order matters: saved quests are applied only to known states, and must hold
            // their places before successors are chosen. The last step measures again, now that
            // the saved states are all in place.
            FillQuestsFromEpisode(chapter.CurrentChapter);
            ApplySavedQuests();
            StartQuests(Choose(FindSuccessors()));
            CheckActiveQuestsComplete();
        }
        finally
        {
            database.CloseTransaction(TransactionSource.Transaction);
        }
        OnActiveQuestChanged.Tell();
    }

    void FillQuestsFromEpisode(int episode)
    {
        states.Clear();
        foreach (var quest in libQuestItems.EachItem)
            if (quest.ChapterId.Contains(episode))
                states.Add(quest.Id, QuestState.Available);
    }

    void ApplySavedQuests()
    {
        foreach (var (questId, status) in saved.quests)
            if (!states.ContainsKey(questId))
                Log.Error($"ReadQuestsFromSave, no quest in lib: {questId}");
            else if ((QuestState)status is QuestState.Active or QuestState.Completed)
            {
                // A saved 2 becomes Active and 3 Completed; a saved 1 leaves the quest Available,
                // as FillQuestsFromEpisode set it.
                states[questId] = (QuestState)status;
                if (states[questId] == QuestState.Active)
                    AddActiveQuest(questId);
            }
            // Any other is nothing that a save keeps, and nothing would lead on from it: it may begin again.
    }

    /// A transaction failed, and what it had done to the quests is undone.
    void ReturnToSave()
    {
        // Until then nothing has been built from the save, and Init will do it.
        if (!isMapReady)
            return;
        // ApplySavedQuests only adds, so a quest begun by the failed transaction would otherwise
        // stay active.
        activeQuests = [];
        FillQuestsFromEpisode(chapter.CurrentChapter);
        ApplySavedQuests();
        // Pending is never saved, so the refill has made these Available. Without this StartQuests
        // would skip them.
        foreach (var questId in starting)
            states[questId] = QuestState.Pending;
        OnActiveQuestChanged.Tell();
    }

    /// Quests that found no free place when the one before them was completed.
    List<int> FindSuccessors() =>
        [.. from quest in libQuestItems.EachItem where IsAvailable(quest.Id) && IsQuestComplete(quest.PrevId) select quest.Id];

    bool IsAvailable(int questId) => GetQuestState(questId) == QuestState.Available;

    public void OnInventoryChange() => CheckActiveQuestsComplete();
    public void OnMapChange() => CheckActiveQuestsComplete();
    public void OnLevelChange() => CheckActiveQuestsComplete();

    /// Every episode begins its quests anew. They are looked at when its map is ready.
    public void OnChapterChange(VisitorCase<int> episode)
    {
        // The new states also drop quests chosen before the journey: they are no longer Pending,
        // so StartQuests passes over them.
        FillQuestsFromEpisode(episode.Value);
        activeQuests = [];
        activeTasks.Clear();
        unfinished = NoTasks;
        saved.quests.Clear();
        completedTasks.tasks.Clear();
    }

    public void EnableCheckQuests(bool isEnabled)
    {
        // A switch and not a counter: off, off, on leaves the checks running.
        if (enableCheckQuests == isEnabled)
            return;
        enableCheckQuests = isEnabled;
        // When just turned off, this returns at once.
        CheckActiveQuestsComplete();
    }

    public void OnQuestStart(int questId)
    {
        // The place passes from starting to active. With one active and one starting, one is free;
        // afterwards two are active, none is starting, and still one is free.
        starting.Remove(questId);
        if (!AddActiveQuest(questId))
            return;
        SaveState(questId, QuestState.Active);
        OnActiveQuestChanged.Tell();
    }

    public void OnQuestCompleted(int questId)
    {
        // The state isn't touched here, as CheckActiveQuestsComplete has its own SaveState for
        // that. The task ids were kept only so that Measure could hold ended tasks complete while
        // the quest ran.
        foreach (var task in libQuestItems[questId]?.Tasks ?? [])
            completedTasks.tasks.Remove(task.Id);
        player.LastCompleteQuest = questId;
    }

    /// <summary>
    /// Both must agree, since states is rebuilt from the save. Choose writes Pending to states
    /// alone, so a save holds no quest that is half started.
    /// </summary>
    void SaveState(int questId, QuestState state)
    {
        states[questId] = state;
        saved.quests[questId] = (int)state;
    }

    bool AddActiveQuest(int questId)
    {
        if (libQuestItems[questId] is not { } libQuest)
        {
            Log.Error($"AddActiveQuest, no libItem for questId: {questId}");
            return false;
        }
        // Progress has the order of libQuest.Tasks, and Look compares the two by index.
        // activeTasks isn't filled here, so the first look sees these tasks as new and not as
        // changed.
        var quest = new ActiveQuest(questId, libQuest.IsMain, libQuest.ShowInPanel,
            Progress: [.. libQuest.Tasks.Select(Measure)],
            CompletedTask: [.. from task in libQuest.Tasks where completedTasks.tasks.Contains(task.Id) select task.Id]);
        activeQuests = [.. activeQuests.Where(active => active.QuestId != questId), quest];
        return true;
    }

    bool RemoveActiveQuest(int questId)
    {
        var before = activeQuests.Length;
        activeQuests = [.. activeQuests.Where(quest => quest.QuestId != questId)];
        return activeQuests.Length < before;
    }

    /// What a look at the active quests brings to light. Mostly nothing, and then it costs nothing.
    struct Findings
    {
        /// <summary>
        /// The lists are created at the first find, so the struct goes by ref; in a copy they would
        /// be lost.
        /// </summary>
        public List<int>? CompletedQuests;
        public List<(int QuestId, int TaskId)>? CompletedTasks;
        public List<TaskProgress>? ChangedTasks;
        /// <summary>
        /// Also set by a task seen for the first time or just ended, neither of which goes into
        /// ChangedTasks.
        /// </summary>
        public bool HasNews;
    }

    void CheckActiveQuestsComplete()
    {
        if (!enableCheckQuests)
            return;
        var found = new Findings();
        // Look returns the same object when nothing differs, so comparing references is enough to
        // know whether the array must be replaced.
        for (var i = 0; i < activeQuests.Length; i++)
            if (Look(activeQuests[i], ref found) is var quest && quest != (object)activeQuests[i])
                activeQuests = [.. activeQuests[..i], quest, .. activeQuests[(i + 1)..]];
        // Listeners still find the finished quests among the active ones here, and a change they
        // make may start a nested look.
        TellOfTasks(found);

        // Read only now, so that quests a nested look has already removed aren't counted again as
        // places become free.
        var before = activeQuests.Length;
        var completed = found.CompletedQuests ?? NoQuests;
        // Backwards, because RemoveAt would make a forward loop skip the next one.
        for (var i = completed.Count - 1; i >= 0; i--)
            if (RemoveActiveQuest(completed[i]))
                SaveState(completed[i], QuestState.Completed);
            else
                completed.RemoveAt(i); // a listener's own change has brought it to its end already
        // Chosen before any step runs: the steps' transactions come back here, and must find these
        // quests Pending and their places taken.
        var next = Choose(FindAvailableQuests(completed));
        // With three active, one completed and no successor, 2 + 0 < 3 and the player is led to
        // another quest; with one successor, 2 + 1 isn't less.
        var isPlaceFree = activeQuests.Length + next.Count < before;

        foreach (var questId in completed)
            steps.Complete(questId);
        if (found.CompletedTasks != null)
            foreach (var (questId, taskId) in found.CompletedTasks)
                steps.CompleteTask(questId, taskId);
        StartQuests(next);
        if (isPlaceFree)
            NavigateToAnyQuest();
    }

    /// The quest with its tasks measured again.
    ActiveQuest Look(ActiveQuest quest, ref Findings found)
    {
        // A quest the library doesn't know counts as completed, or it would hold its place for
        // good.
        if (libQuestItems[quest.QuestId] is not { } libQuest)
        {
            (found.CompletedQuests ??= []).Add(quest.QuestId);
            return quest;
        }
        // Stays true for a quest without tasks, which is therefore completed at its first look.
        var isComplete = true;
        TaskProgress[]? progress = null; // once one differs
        for (var i = 0; i < libQuest.Tasks.Length; i++)
        {
            var task = Measure(libQuest.Tasks[i]);
            // Compared by value, so a change in what the player sees or in BuildingTask is enough.
            // The old array is left alone, as listeners may hold it.
            if (i >= quest.Progress.Count || quest.Progress[i] != task)
                (progress ??= [.. libQuest.Tasks.Select(Measure)])[i] = task;
            NoteChange(task, ref found);
            if (!task.IsComplete)
                isComplete = false;
            else if (!quest.CompletedTask.Contains(task.TaskId))
            {
                // Recorded once: from now on Measure reports the task complete, and CompletedTask
                // keeps later looks from reporting it again.
                completedTasks.tasks.Add(task.TaskId);
                (found.CompletedTasks ??= []).Add((quest.QuestId, task.TaskId));
                quest = quest with { CompletedTask = [.. quest.CompletedTask, task.TaskId] };
            }
        }
        if (isComplete)
            (found.CompletedQuests ??= []).Add(quest.QuestId);
        return progress == null ? quest : quest with { Progress = progress };
    }

    /// A task that has ended stays complete, even when its items are spent.
    TaskProgress Measure(QuestTask task)
    {
        meter.Begin();
        // The answer isn't needed; the call is there to show the requirements to the meter.
        task.EndRequirement.MeetsAll(meter);
        var (have, need) = meter.Progress;
        var (visualHave, visualNeed) = meter.VisualProgress;
        // With 5 needed and 2 left after spending, an ended task gives Value 5, an open one 2. The
        // visual numbers stay as measured in both cases.
        return new(task.QuestId, task.Id, completedTasks.tasks.Contains(task.Id) ? need : have, need, visualHave, visualNeed, meter.BuildingTask);
    }

    /// <summary>
    /// Going from 2 of 5 to 3 of 5 is a change and news; going on to 5 of 5 is only news, which
    /// takes the task out of unfinished.
    /// </summary>
    void NoteChange(TaskProgress task, ref Findings found)
    {
        var isKnown = activeTasks.TryGetValue(task.TaskId, out var before);
        if (isKnown && before == task)
            return;
        activeTasks[task.TaskId] = task;
        found.HasNews = true;
        if (isKnown && !task.IsComplete)
            (found.ChangedTasks ??= []).Add(task);
    }

    void TellOfTasks(in Findings found)
    {
        if (found.HasNews)
            unfinished = [.. activeTasks.Values.Where(task => !task.IsComplete)];
        // While a task is open this is told at each look, even with an empty list of changes.
        if (found.ChangedTasks != null || unfinished.Length > 0)
            OnTaskChanged.Tell(found.ChangedTasks ?? (IReadOnlyList<TaskProgress>)NoTasks, unfinished);
        if (found.ChangedTasks != null)
            OnActiveQuestChanged.Tell();
    }

    /// A quest that follows another may begin only at the moment when that one is completed; the others, when their
    /// requirements are met.
    List<int> FindAvailableQuests(List<int> completed)
    {
        var available = NoQuests;
        if (FreePlaces > 0)
            foreach (var (questId, state) in states)
                if (state == QuestState.Available && CanStart(questId, completed))
                    (available = available == NoQuests ? [] : available).Add(questId);
        return available;
    }

    /// <summary>
    /// For a quest with a predecessor the start requirement isn't asked at all. If no place is free
    /// at that moment, only FindSuccessors in a later Init finds it again.
    /// </summary>
    bool CanStart(int questId, List<int> completed)
    {
        if (libQuestItems[questId] is { } quest)
            return quest.PrevId == 0 ? quest.StartRequirement.Meets(checker) : completed.Contains(quest.PrevId);
        Log.Error($"CheckAvailableQuests no quest with id {questId}");
        return false;
    }

    /// <summary>
    /// Two active and one starting leave none. It can fall below zero, as quests from the save are
    /// added without a limit.
    /// </summary>
    int FreePlaces => MaxActiveQuest - activeQuests.Length - starting.Count;

    /// As many as there are free places for. From now on nobody else chooses them.
    List<int> Choose(List<int> available)
    {
        if (available.Count == 0)
            return NoQuests;
        List<int> chosen = [.. available.Take(Math.Max(0, FreePlaces))];
        foreach (var questId in chosen)
            states[questId] = QuestState.Pending;
        // Copied into starting, so that removals there don't disturb the loop of StartQuests over
        // chosen.
        starting.AddRange(chosen);
        return chosen;
    }

    void StartQuests(List<int> chosen)
    {
        foreach (var questId in chosen)
        {
            if (GetQuestState(questId) == QuestState.Pending) // no journey to another episode has come between
                steps.Start(questId, CheckFirstQuestForEpisode(questId));
            // OnQuestStart may have done this already, and then nothing happens; a quest that was
            // skipped gives its place back here.
            starting.Remove(questId);
        }
    }

    /// <summary>
    /// Has to be asked before the start, which puts the quest into the save. The flag it sets stays
    /// until ResetFirstEpisodeQuest, so of two quests chosen together only the first gets true.
    /// </summary>
    bool CheckFirstQuestForEpisode(int questId)
    {
        if (StartFirstEpisodeQuest || saved.quests.ContainsKey(questId))
            return false;
        foreach (var (known, _) in saved.quests)
            if (IsOfCurrentEpisode(known))
                return false;
        return StartFirstEpisodeQuest = IsOfCurrentEpisode(questId);
    }

    bool IsOfCurrentEpisode(int questId) => libQuestItems[questId]?.ChapterId.Contains(chapter.CurrentChapter) == true;

    void NavigateToAnyQuest()
    {
        // New quests are appended, so this tends to be the main quest that has run longest.
        if (activeQuests.FirstOrDefault(quest => quest.IsMain) is { } main)
            steps.Navigate(main.QuestId);
        else
            Log.Warning("[QuestController] Next quest navigation impossible");
    }
}
