using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Library;
using Cloudlift.Game.Model;
using Cloudlift.Game.Transactions;
using static Cloudlift.Game.Gui.Widgets;

namespace Cloudlift.Game.Map.Windows.Travel;

public enum BuyoutAnswer { None, Buy, Leave, Play }

/// All that is missing on an island for one price. It is paid by the journey itself. Who has too few stars is shown where they come from.
public sealed class BuyoutCollectionWindow(int episodeId) : Dialog
{
    [Inject] readonly IResourceManager resourceManager = null!;
    [Inject] readonly IGameCollections gameCollections = null!;
    [Inject] readonly IChestCollections chests = null!;
    [Inject] readonly LibChapter libEpisode = null!;
    [Inject] readonly IPayable payable = null!;

    public BuyoutAnswer Answer { get; private set; }

    protected internal override SceneObject Build()
    {
        var cost = Reward.CreateEmpty();
        var missing = new List<SceneObject>();
        foreach (var type in new[] { CollectionItemType.Scroll, CollectionItemType.Artifact })
            if (gameCollections.GetRestCost(libEpisode, episodeId, type) is { IsEmpty: false } rest)
            {
                cost += rest;
                missing.Add(IslandFinds.Card(resourceManager, gameCollections, episodeId, type));
            }
        var canPay = payable.CheckCost(cost);
        var price = cost[Reward.EnergyId];
        // They can't be bought, though they were missing a moment ago, beside what can.
        var hasChests = chests.GetEpisodeChestStatus(episodeId) is var (opened, all) && opened < all;
        return Window(nameof(BuyoutCollectionWindow), Style.Narrow, 0, this, Title("BUYOUT_TITLE"), CloseButton(Close),
            Text(!canPay ? "WINDOW_NORESOURCE_BOT" : hasChests ? "BUYOUT_TEXT_NO_CHESTS" : "BUYOUT_TEXT"), Row([.. missing]),
            canPay ? Foot(Button("LEAVING_LEAVE", () => Give(BuyoutAnswer.Leave)), BigButton("LEAVING_TAKE", () => Give(BuyoutAnswer.Buy), null, Price(price, Reward.EnergyId)))
                : Foot(Button("LEAVING_LEAVE", () => Give(BuyoutAnswer.Leave)), BigButton("PLAY", () => Give(BuyoutAnswer.Play))))
            .With(Counter("items/energy", new ItemCounter(Reward.EnergyId)).Corner(Anchors.TopLeft, 44));
    }

    void Give(BuyoutAnswer answer)
    {
        Answer = answer;
        Close();
    }
}
