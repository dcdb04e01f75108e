using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Library;
using Cloudlift.Game.Map.Rewards;
using Cloudlift.Game.Model;

namespace Cloudlift.Game.Map.Windows.Talk;

/// What somebody thinks of while they talk: a picture, or the quest that comes of it. A quest is never forgotten again.
sealed class MindBubbleView : Component, IUpdated
{
    [Inject] readonly IResourceManager resourceManager = null!;
    [Inject] readonly IQuestController questController = null!;
    [Inject] readonly LibQuestItems libQuests = null!;

    readonly Group group = new() { Opacity = 0 };
    Picture icon = null!;
    MindBubble data;
    QuestInfo? quest;

    public bool QuestBubbleActive => data.IsQuestBubble;

    public SceneObject Build()
    {
        var cloud = Widgets.Thought("");
        icon = cloud.Child("Icon")!.Need<Picture>();
        return new("MindBubble", new Area(), group, this, cloud);
    }

    /// One without anything in it lets the old one go.
    public void UpdateView(MindBubble bubble)
    {
        if (QuestBubbleActive || data == bubble)
            return;
        data = bubble;
        if (bubble.IsQuestBubble)
        {
            quest = FindQuest();
            icon.Object.Active = quest != null;
            if (quest?.CurrentTask.Icon is { } asked)
                resourceManager.LoadTaskIcon(asked, icon.Show);
        }
        else if (bubble.Active)
            resourceManager.LoadTaskIcon(bubble.Icon!, icon.Show);
    }

    /// The main quest of the panel.
    QuestInfo? FindQuest()
    {
        foreach (var active in questController.ActiveQuests)
            if (active is { IsMain: true, ShowInPanel: true } && libQuests[active.QuestId] is { } design)
                return QuestInfo.Create(design, active);
        Log.Error("quest for bubble not found");
        return null;
    }

    /// The thought becomes a thing of its own, in its place.
    public QuestMarkerView? TakeQuestMarker()
    {
        if (quest is null)
            return null;
        var marker = QuestMarkerView.Build();
        Object.Add(marker);
        marker.Need<QuestMarkerView>().Idle(quest);
        return marker.Need<QuestMarkerView>();
    }

    void IUpdated.Update()
    {
        var step = Time.UnscaledDelta / TalkDialog.AnimationTime;
        group.Opacity = Math.Clamp(group.Opacity + (data.Active ? step : -step), 0, 1);
    }
}
