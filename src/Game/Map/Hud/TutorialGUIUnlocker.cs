using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Library;
using Cloudlift.Game.Model;

namespace Cloudlift.Game.Map.Hud;

/// Keeps a part of the HUD away until a quest is complete, unless a lesson shows it before.
public sealed class TutorialGUIUnlocker(int openingQuestId) : Component
{
    [Inject] readonly IQuestController questController = null!;
    [Inject] readonly LibQuestItems libQuestItems = null!;
    [Inject] readonly IChapter chapter = null!;

    public void UpdateVisibility(bool isVisible) => Object.Active = isVisible;

    protected override void Created()
    {
        questController.OnActiveQuestChanged += Update;
        WhenGone(() => questController.OnActiveQuestChanged -= Update);
        Update();
    }

    void Update() => UpdateVisibility(questController.IsQuestComplete(openingQuestId) || LiesBehind);

    /// An island knows nothing of the quests before it.
    bool LiesBehind => libQuestItems[openingQuestId]?.ChapterId.All(episode => episode < chapter.CurrentChapter) != false;
}
