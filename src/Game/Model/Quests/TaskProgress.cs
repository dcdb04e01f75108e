namespace Cloudlift.Game.Model;

/// What building a map object lacks: None when there is nothing to build, Active while the player can't pay yet.
public enum BuildingTask { None, Active, Ready }

/// How far a quest's task is: complete when Value has reached Amount. VisualHave of VisualNeed is what the player sees.
public readonly record struct TaskProgress(
    int QuestId, int TaskId, int Value, int Amount, int VisualHave, int VisualNeed, BuildingTask BuildingTask)
{
    public bool IsComplete => Value >= Amount;
    public bool IsBuilding => BuildingTask != BuildingTask.None;
}

/// A running quest with its tasks in their order, and the ids of those that have ended.
public sealed record ActiveQuest(
    int QuestId, bool IsMain, bool ShowInPanel, IReadOnlyList<TaskProgress> Progress, IReadOnlyList<int> CompletedTask)
{
    /// What it asks for now: the first that is still open.
    public TaskProgress CurrentTask => Progress.FirstOrDefault(task => !task.IsComplete);
}
