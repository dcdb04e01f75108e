using Cloudlift.Engine.Animation;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Library;
using Cloudlift.Game.Model;
using Cloudlift.Game.Transactions;
using static Cloudlift.Game.Gui.Widgets;

namespace Cloudlift.Game.Map.Windows.Collections;

/// What a complete collection pays, and how far the player is: the island's chest, locked, ready or empty.
public sealed class CollectionRewardContainer(int episode, CollectionItemType type, bool isPast) : Component
{
    public const float Width = 390, Height = 596;

    [Inject] readonly IGameCollections gameCollections = null!;
    [Inject] readonly LibChapter libEpisode = null!;
    [Inject] readonly LibItems libItems = null!;
    [Inject] readonly LibRule libRule = null!;

    /// The player opens the chest.
    public event Action? OnGetRewardButton;

    /// The player buys all that is missing.
    public event Action? OnCompleteCollection;

    /// The last piece is still on its way: then the chest comes by itself.
    public bool IsExpected { get; set; }

    SceneObject? card;

    protected override void Created() => UpdateState();

    public void UpdateState()
    {
        if (card is not null)
        {
            card.Active = false;
            card.Destroy();
        }
        var (have, total) = gameCollections.GetCollectionStatus(episode, type);
        var (isComplete, isPaid) = (total > 0 && have >= total && !IsExpected, gameCollections.IsCollectionRewardReceived(episode, type));
        // There is air around it, for what flies out of it where it is larger.
        var chest = new SceneObject("Chest", new Area(200, 168),
            new Picture($"moments/chest_{episode}_{(isPaid ? "open" : "shut")}") { KeepsAspect = true, Overhang = 40, TakesPointer = false });
        card = Card(Width, Height, isComplete && !isPaid, Value($"{Math.Min(have, total)}/{total}", Style.Large), chest,
            Row([.. gameCollections.GetEpisodeReward(episode, type).Each
                .Select(entry => Lot($"items/{libItems[entry.Key].AssetName}", AmountOf(libRule, entry.Key, entry.Value), 104))]), Space());
        object[] what = isPaid || IsExpected && have >= total ? [Words("COLLECTIONS_PAID", 330, 1)]
            : isComplete ? [Button("COLLECTIONS_OPEN", () => OnGetRewardButton?.Invoke(), Style.Good)]
            : isPast && have < total ? [Words("COLLECTIONS_COMPLETE", 330, 1),
                Button("Complete", () => OnCompleteCollection?.Invoke(), Style.Good, Price(RestCost, Reward.EnergyId, 44)).Sized(260, 100)]
            : [Words("COLLECTIONS_HINT", 330, 3, 34)];
        Object.Add(card.With(what));
        if (isComplete && !isPaid)
            card.Add(Unlocked(chest));
    }

    int RestCost => gameCollections.GetRestCost(libEpisode, episode, type)[Reward.EnergyId];

    /// It can't wait.
    static Animator Unlocked(SceneObject chest)
    {
        var motion = new Animator { Unscaled = true };
        motion.Layer().State("Hops", new Clip("Hops", 1.6f) { Loops = true }
            .Value(up => Area.Of(chest).Nudge = new(0, up), (0, 0), (0.14f, 26, Ease.Out), (0.28f, 0, Ease.In), (0.36f, 8, Ease.Out), (0.44f, 0, Ease.In))
            .Turn(chest, (0, 0), (0.14f, 5), (0.28f, -3), (0.44f, 0)));
        return motion;
    }
}
