using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Map.Field;
using Cloudlift.Game.Map.Npcs;
using Cloudlift.Game.Map.Screen;
using Cloudlift.Game.Model;

namespace Cloudlift.Game.Map.Objects;

/// What is said about a thing when it is tapped: by itself, or by whoever has something to say. One remark after the other.
public sealed class MapObjectRemarks : MapObjectComponent
{
    const float Seconds = 3.5f, OverPrices = 0.75f;

    [Inject] readonly IGamePopUps gamePopUps = null!;
    [Inject] readonly NpcHub npcHub = null!;
    [Inject] readonly IQuestController questController = null!;

    readonly SceneObject voice = new("Voice");
    Remark[] remarks = [];
    int next;

    protected override void Created() => MapObject.Pivot.Add(voice);

    /// Each look has remarks of its own.
    public override void SetItemState(MapObjectStateParam state)
    {
        if (remarks == (state.State.Remarks ?? []))
            return;
        (remarks, next) = (state.State.Remarks ?? [], 0);
    }

    /// What can be used shows its price as well; the tap that pays needs no words.
    public override bool AnswersTap()
    {
        if (remarks.Length == 0 || MapObject.IsSelected)
            return false;
        var hasUse = MapObject.GetObjectState() is { Actions.Length: > 0 };
        voice.Position = new(0, hasUse ? OverPrices : 0, 0);
        for (var tried = 0; tried < remarks.Length; tried++)
            if (remarks[next++ % remarks.Length] is var remark && FindSpeaker(remark) is { } speaker)
            {
                gamePopUps.HideAllTextBubbles();
                gamePopUps.CreateTextBubble(speaker, remark.Text, Seconds);
                break;
            }
        if (!hasUse)
            MapObject.Animate(MapObjectAnimations.OnObjectClick);
        return !hasUse;
    }

    /// The sign over a thing means the thing itself.
    public override void OnInvokeSelection(bool navigateCamera)
    {
        if (navigateCamera)
            AnswersTap();
    }

    /// None when it isn't the time for it, or when they are somewhere else.
    SceneObject? FindSpeaker(Remark remark) =>
        remark.AfterQuest > 0 && !questController.IsQuestComplete(remark.AfterQuest) || remark.UntilQuest > 0 && questController.IsQuestComplete(remark.UntilQuest) ? null
        : remark.Who.Length == 0 ? voice
        : npcHub.NpcExists(remark.Who) ? npcHub[remark.Who].Pivot : null;
}
