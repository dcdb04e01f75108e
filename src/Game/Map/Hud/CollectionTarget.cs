using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Library;
using Cloudlift.Game.Map.Rewards;
using Cloudlift.Game.Map.Screen;
using Cloudlift.Game.Model;

namespace Cloudlift.Game.Map.Hud;

/// A piece of the torn picture, or a lost thing, lands on the button that keeps it, and is counted there: "3/6".
sealed class CollectionTarget(RewardTargetType targetType, CollectionItemType kind) : RewardTarget(targetType)
{
    const float Above = 14;

    [Inject] readonly IGameCollections gameCollections = null!;
    [Inject] readonly IChapter chapter = null!;

    CountNote? note;

    public override CollectionItemType? TargetCollectionType => kind;

    public override void OnTargetHit(int amount)
    {
        base.OnTargetHit(amount);
        var island = chapter.CurrentChapter;
        var (have, total) = gameCollections.GetCollectionStatus(island, kind);
        if (note is not { IsAlive: true })
        {
            var face = CountNote.Build(out note);
            (Area.Of(face).Anchors, Area.Of(face).Offset) = (Anchors.Top, new(0, Above));
            Object.Add(face);
        }
        note.Show(kind == CollectionItemType.Scroll ? $"collections/SCROLL_{island}" : $"collections/ARTIFACT_{gameCollections.GetLastCollected(island, kind)}",
            have, total, isMarked: have >= total);
    }
}
