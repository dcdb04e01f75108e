using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Library;
using Cloudlift.Game.Model;
using Cloudlift.Game.Session;
using Cloudlift.Game.Transactions;
using static Cloudlift.Game.Gui.Widgets;

namespace Cloudlift.Game.Map.Windows.Travel;

/// Before the player leaves an island for good: what is still missing there. It can be left, bought along, or looked for.
public sealed class NoCompleteCollectionWindow(int episodeId) : Dialog
{
    [Inject] readonly IResourceManager resourceManager = null!;
    [Inject] readonly IGameCollections gameCollections = null!;
    [Inject] readonly IChestCollections chests = null!;
    [Inject] readonly LibChapter libEpisode = null!;
    [Inject] readonly IMission mission = null!;
    [Inject] readonly IDialogsController dialogsController = null!;

    bool isComplete;

    /// The answers: the player sails, and pays for all that is missing.
    public bool Continues { get; private set; }
    public bool BuysRest { get; private set; }

    protected internal override DialogType DialogType => DialogType.NoResourceWindow;

    protected internal override SceneObject Build()
    {
        var (opened, all) = chests.GetEpisodeChestStatus(episodeId);
        isComplete = gameCollections.IsEpisodeCompleted(episodeId) && opened >= all;
        var text = Text(isComplete ? "LEAVING_COMPLETE_TEXT" : "LEAVING_TEXT");
        // Chests can't be bought.
        var price = RestCost;
        SceneObject[] choices = isComplete ? [BigButton("TRAVEL_TITLE", Continue)] :
            [Button("LEAVING_LEAVE", Continue).Sized(250, 112),
                .. price > 0 ? new[] { Button("Take all", TakeAll, Style.Quiet,
                    Line("LEAVING_TAKE", 44, Style.Ink), Price(price, Reward.EnergyId, 50, Style.Quiet)) } : [],
                BigButton("LEAVING_STAY", Close)];
        var window = Window(nameof(NoCompleteCollectionWindow), Style.Middle, 0, this,
            Guest(isComplete ? "portraits/NPC_finn_happy" : "portraits/NPC_finn_thinking"), Title(isComplete ? "LEAVING_COMPLETE" : "LEAVING_TITLE"), CloseButton(Close), text,
            Row(IslandFinds.Card(resourceManager, gameCollections, episodeId, CollectionItemType.Scroll),
                IslandFinds.Card(resourceManager, gameCollections, episodeId, CollectionItemType.Artifact), IslandFinds.Chests(opened, all)),
            Foot([.. choices]));
        return isComplete ? window.With(new SceneObject("Confetti", Area.Fill(), new Confetti())) : window;
    }

    int RestCost => (gameCollections.GetRestCost(libEpisode, episodeId, CollectionItemType.Artifact)
        + gameCollections.GetRestCost(libEpisode, episodeId, CollectionItemType.Scroll))[Reward.EnergyId];

    public void Continue() => Go(buysRest: false);

    void Go(bool buysRest)
    {
        (Continues, BuysRest) = (true, buysRest);
        Close(); // one sees the ferry leave
    }

    /// Asked once more, above this one.
    void TakeAll()
    {
        var buyout = dialogsController.ShowDialogAsync(new BuyoutCollectionWindow(episodeId), DialogSource.VisualAction);
        buyout.OnClose += () =>
        {
            if (buyout.Answer is BuyoutAnswer.Buy or BuyoutAnswer.Leave)
                Go(buyout.Answer == BuyoutAnswer.Buy);
            else if (buyout.Answer == BuyoutAnswer.Play)
            {
                GameSession.CreateStartSession(Stage, mission.MissionId, isNoEnergyStart: true);
                Close();
            }
        };
    }
}
