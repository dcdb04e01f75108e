using System.Globalization;

namespace Cloudlift.Game.Library;

/// A goal of the story. ChapterId holds the episodes it belongs to; Tasks are in the order in which they are done.
public sealed record QuestLibItem(int Id, int[] ChapterId, bool IsMain, bool ShowInPanel, Requirements StartRequirement, int PrevId)
{
    public QuestTask[] Tasks { get; internal set; } = [];
}

/// One step of a quest. Asset is its icon, Description the key of its text.
public sealed record QuestTask(
    int Id, int QuestId, int Order, string? Asset, string? Description,
    Requirements EndRequirement, StateAction[] StartActions, StateAction[] EndActions);

public sealed class LibQuestItems : DesignTable<QuestLibItem>
{
    public bool TryGetQuest(int id, [System.Diagnostics.CodeAnalysis.NotNullWhen(true)] out QuestLibItem? quest) =>
        (quest = this[id]) != null;

    /// The quest's first task with that id, or none.
    public QuestTask? GetTaskInfo(int questId, int taskId)
    {
        if (this[questId] is { } quest)
            foreach (var task in quest.Tasks)
                if (task.Id == taskId)
                    return task;
        return null;
    }

    internal void Read(DesignDocument document, string table)
    {
        Clear();
        document.EachRecord(table, json =>
        {
            var quest = new QuestLibItem(
                json["id"].AsInt(),
                ReadChapters(json["chapter"].AsNodeText()),
                json["isMain"].AsSwitch(),
                json["showInPanel"].AsSwitch(),
                RequirementsReader.Read(json["startRequirement"]),
                json["prevId"].AsInt());
            if (quest.Id >= 1 && quest.ChapterId.Length > 0)
                Add(quest.Id, quest);
        });
    }

    internal void ReadTasks(DesignDocument document, string table)
    {
        var tasks = new List<QuestTask>();
        document.EachRecord(table, json =>
        {
            var task = new QuestTask(
                json["id"].AsInt(),
                json["questId"].AsInt(),
                json["order"].AsInt(),
                json["asset"].AsText(),
                json["description"].AsText(),
                RequirementsReader.Read(json["endRequirement"]),
                ActionReader.ReadActions(json["startAction"]),
                ActionReader.ReadActions(json["endAction"]));
            if (task.Id >= 1)
                tasks.Add(task);
        });

        foreach (var ofQuest in tasks.GroupBy(task => task.QuestId))
            if (this[ofQuest.Key] is { } quest)
                quest.Tasks = [.. ofQuest.OrderBy(task => task.Order)];
    }

    /// "3,5" or just 4; what is no number is left out.
    static int[] ReadChapters(string text) =>
    [
        .. text.Split(',')
            .Select(part => int.TryParse(part, NumberStyles.Integer, CultureInfo.InvariantCulture, out var chapter) ? chapter : 0)
            .Where(chapter => chapter != 0),
    ];
}
