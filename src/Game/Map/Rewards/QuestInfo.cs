using Cloudlift.Game.Library;
using Cloudlift.Game.Model;

namespace Cloudlift.Game.Map.Rewards;

/// A quest as the player sees it. Equal ones look the same in the panel.
public sealed record QuestInfo(int Uid, bool IsMain, IReadOnlyList<TaskInfo> Tasks)
{
    public static readonly QuestInfo Empty = new(0, false, []);

    /// A task that the player's state says nothing of counts as completed.
    public static QuestInfo Create(QuestLibItem quest, ActiveQuest active) => new(active.QuestId, quest.IsMain,
        [.. quest.Tasks.Select(task => new TaskInfo(task.Asset, task.Description, active.Progress.FirstOrDefault(progress => progress.TaskId == task.Id)))]);

    /// What the quest asks for now; a completed one asks for nothing.
    public TaskInfo CurrentTask => Tasks.FirstOrDefault(task => !task.IsCompleted);

    /// What the player reads: items of one task, or tasks of the quest.
    public (int Have, int Need) Progress => CurrentTask.Progress switch
    {
        { Amount: 1, VisualNeed: > 1 } task => (task.Value, 1),
        { VisualNeed: < 2 } => (Tasks.Count(task => task.IsCompleted), Tasks.Count),
        var task => (task.VisualHave, task.VisualNeed),
    };

    public bool Equals(QuestInfo? other) => other is not null && Uid == other.Uid && Tasks.SequenceEqual(other.Tasks);
    public override int GetHashCode() => Uid;
}

/// One of its tasks: a picture, the key of its text, and how far it is.
public readonly record struct TaskInfo(string? Icon, string? Description, TaskProgress Progress)
{
    public bool IsCompleted => Progress.IsComplete;

    public bool Equals(TaskInfo other) =>
        (Progress.Value, Progress.Amount, Progress.BuildingTask) == (other.Progress.Value, other.Progress.Amount, other.Progress.BuildingTask);

    public override int GetHashCode() => (Progress.Value, Progress.Amount).GetHashCode();
}
