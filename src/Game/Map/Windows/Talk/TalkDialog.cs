using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Library;
using Cloudlift.Game.Map.Rewards;
using Cloudlift.Game.Map.Screen;
using Cloudlift.Game.Model;
using static Cloudlift.Game.Gui.Widgets;

namespace Cloudlift.Game.Map.Windows.Talk;

/// People talk: all phrases of these design dialogs, each until the next tap.
/// A quest that somebody has thought of flies on to the quest panel when they part.
public sealed class TalkDialog(IReadOnlyList<int> dialogIds) : Dialog
{
    public const float AnimationTime = 0.5f;

    [Inject] readonly ILibDialog libDialogs = null!;
    [Inject] readonly ILibNpc libNpc = null!;
    [Inject] readonly LibQuestItems libQuests = null!;
    [Inject] readonly CommandTimer clock = null!;
    [Inject(Optional = true)] readonly LetterBoxController? letterBox = null;
    [Inject(Optional = true)] readonly TalkCamera? talkCamera = null;
    [Inject(Optional = true)] readonly IQuestLanding? questPanel = null;
    [Inject(Optional = true)] readonly IExplorationAnalyticsController? analytics = null;

    readonly Queue<(int DialogId, DialogPhrase Phrase)> phrases = [];
    readonly TalkDialogView view = new();
    int currentDialogId, phraseId;
    long dialogStart, phraseStart;
    bool isReadable, isOver;

    public IReadOnlyList<int> DialogIds => dialogIds;

    /// Who speaks in it, by the names of the tables. Once it is open.
    public IReadOnlyList<string> Actors { get; private set; } = [];

    protected internal override bool UseDefaultBackground => false;
    protected override GuiSoundEvents OpenSound => GuiSoundEvents.Page;
    protected override GuiSoundEvents CloseSound => GuiSoundEvents.None;

    protected internal override SceneObject Build()
    {
        var group = new Group();
        return new("TalkDialog", Area.Fill(), group, WindowMotion.Fade(group, AnimationTime), this,
            new Patch { Color = default }, new Button(OnTap), new GuiButtonClickSound(GuiSoundEvents.Page),
            view.Build(), SmallButton("TALK_SKIP", SkipAll).Corner(Anchors.TopRight, 40));
    }

    protected override void Created()
    {
        foreach (var dialogId in DialogIds)
            if (libDialogs[dialogId] is { } dialog)
                foreach (var phrase in dialog.OrderBy(phrase => phrase.PhraseOrder))
                    phrases.Enqueue((dialogId, phrase));
            else
                Log.Error($"TalkDialogController, no lib dialog for {dialogId}");
        if (phrases.Count == 0)
        {
            CloseImmediate();
            return;
        }
        var actors = phrases.Select(next => next.Phrase.NpcId).Distinct().Order().Select(id => libNpc[id]).OfType<NpcInfo>().ToList();
        Actors = [.. actors.Select(actor => actor.StringId!)];
        view.Init(actors, isArranged: phrases.Any(next => next.Phrase.ActorsPositions.Any(actor => actor != DialogPhrase.NEUTRAL_ACTOR)),
            makesRoom: phrases.Any(next => next.Phrase.About != 0));
        NextPhrase();
    }

    protected override void Shown() => isReadable = true;

    /// Who taps on after the talk before doesn't lose the first phrase of this one.
    void OnTap()
    {
        if (isReadable)
            NextPhrase();
    }

    void NextPhrase()
    {
        if (isOver)
            return;
        if (!phrases.TryDequeue(out var next))
        {
            Finish();
            return;
        }
        if (next.DialogId != currentDialogId)
        {
            TellHidden();
            currentDialogId = next.DialogId;
            dialogStart = clock.GetRightTime();
            Tell("show", 0);
        }
        view.UpdateInfo(next.Phrase);
        if (next.Phrase.About != 0)
            talkCamera?.Show(next.Phrase.About, view.FreeRoom());
        if (next.Phrase.HideBackground)
            letterBox?.HideBackground();
        else if (next.Phrase.HasBackground)
            letterBox?.ShowBackground(next.Phrase.BackgroundImage!);
        TellPhrase();
        (phraseId, phraseStart) = (next.Phrase.Id, clock.GetRightTime());
    }

    /// A quest that would have been thought of is found all the same.
    public void SkipAll()
    {
        if (isOver)
            return;
        if (phrases.FirstOrDefault(next => next.Phrase.Bubble.IsQuestBubble) is { Phrase: { } thoughtful })
            view.UpdateMindBubble(thoughtful.Bubble);
        Finish();
    }

    void Finish()
    {
        isOver = true;
        letterBox?.HideBackground();
        talkCamera?.GiveBack();
        if (view.TakeQuestMarker() is { } marker)
            questPanel?.ShowNewQuestMoveFromDialog(marker, AnimationTime);
        TellPhrase();
        TellHidden();
        Close();
    }

    // ---- For the statistics

    void TellHidden()
    {
        if (currentDialogId != 0)
            Tell("hide", clock.GetRightTime() - dialogStart);
    }

    void Tell(string action, long milliseconds) =>
        analytics?.ExplorationEvent(new AnalyticUIEvent($"{DialogSource}", QuestOf(currentDialogId), currentDialogId, (int)milliseconds, action, nameof(TalkDialog)));

    void TellPhrase()
    {
        if (phraseId != 0)
            analytics?.ExplorationEvent(new AnalyticDialogPhrase(QuestOf(currentDialogId), currentDialogId, (int)(clock.GetRightTime() - phraseStart), phraseId));
    }

    /// Whose task has them talk; 0 for none.
    int QuestOf(int dialogId) => libQuests.EachItem.FirstOrDefault(quest => quest.Tasks.Any(task =>
        task.StartActions.Concat(task.EndActions).Any(action => action.Name == "talkDialog" && action.Params.GetValueOrDefault("dialogId") is int id && id == dialogId)))?.Id ?? 0;
}
