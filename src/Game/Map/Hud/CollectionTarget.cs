using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Library;
using Cloudlift.Game.Map.Rewards;
using Cloudlift.Game.Map.Screen;
using Cloudlift.Game.Model;

namespace Cloudlift.Game.Map.Hud;

/// A piece of the torn picture, or a lost thing, lands on the button that keeps it, and is counted there: "3/6".
/// The HUD may leave just then, for a talk or a scene: the count is told when it is there again.
sealed class CollectionTarget(RewardTargetType targetType, CollectionItemType kind) : RewardTarget(targetType), IUpdated
{
    const float Above = 14;

    /// Seconds after which somebody has read it.
    const float Reads = 1.2f;

    [Inject] readonly IResourceManager resourceManager = null!;
    [Inject] readonly IGameCollections gameCollections = null!;
    [Inject] readonly IChapter chapter = null!;
    [Inject] readonly GuiVisualBlockController guiVisualBlock = null!;

    CountNote? note;
    double toldAt;
    bool isUntold;

    public override CollectionItemType? TargetCollectionType => kind;

    public override void OnTargetHit(int amount)
    {
        base.OnTargetHit(amount);
        isUntold = true;
    }

    void IUpdated.Update()
    {
        var isSeen = guiVisualBlock.IsInteractable.Value;
        if (!isSeen && note is { IsAlive: true })
        {
            isUntold |= Time.Now - toldAt < Reads;
            note.Go();
            note = null;
        }
        // Of two kinds that have come at once, one after the other.
        if (isSeen && isUntold && (note is { IsAlive: true } || Object.GetBelow<CountNote>() is null))
            Tell();
    }

    void Tell()
    {
        (isUntold, toldAt) = (false, Time.Now);
        var island = chapter.CurrentChapter;
        var (have, total) = gameCollections.GetCollectionStatus(island, kind);
        if (note is not { IsAlive: true })
        {
            var face = CountNote.Build(out note);
            (Area.Of(face).Anchors, Area.Of(face).Offset) = (Anchors.Top, new(0, Above));
            Object.Add(face);
        }
        if (kind == CollectionItemType.Scroll)
            resourceManager.LoadCollectionScroll(island, note.Thing.Show);
        else
            resourceManager.LoadCollectionArtifact(gameCollections.GetLastCollected(island, kind), note.Thing.Show);
        note.Show(have, total, isMarked: have >= total);
    }
}
