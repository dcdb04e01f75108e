using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Routines;
using Cloudlift.Engine.Scene;
using Cloudlift.Game;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Library;
using Cloudlift.Game.Map;
using Cloudlift.Game.Map.Field;
using Cloudlift.Game.Map.Hud;
using Cloudlift.Game.Model;
using Cloudlift.Game.Transactions;

namespace Cloudlift.Gallery.Pages;

/// All that lies over the map, with much of everything.
sealed class WholeHud(bool isRussian) : IGalleryPage
{
    [Inject] readonly AssetStore assets = null!;
    [Inject] readonly Stage stage = null!;
    [Inject] readonly ILocalizationController texts = null!;
    [Inject] readonly ITransactionController transactions = null!;
    [Inject] readonly IEventsPromoWindowsModel promo = null!;
    [Inject] readonly IGameCollections collections = null!;
    [Inject] readonly IChapter chapter = null!;

    public float SecondsToPicture => 4;

    public IEnumerable<SceneObject> Build()
    {
        texts.SelectLanguage(isRussian ? "ru" : "en");
        if (chapter.CurrentChapter != 1)
            chapter.GoToChapter(1, 1);
        transactions.StartTransaction(TestSetMissionTransaction.Create(444));
        promo.InitialPromoIsShowed = true;
        Purse.Hold(stage, gold: 9999, stars: 1234);
        collections.CompleteCollection(1, CollectionItemType.Artifact);
        stage.Container.Get<IPayableMutable>().ApplyReward(Reward.CreateWithItem(51, 12));
        yield return DialogsController.Build();
        yield return new SceneObject("Map", new LevelController(GameLevelSettings.Parse(assets.Content.ReadText("map/Kettle.json"), "map/Kettle.json")),
            new WithoutTalks(), new Asks());
    }

    sealed class Asks : Component
    {
        [Inject] readonly QuestPanelView panel = null!;

        protected override void Started() => Run(Ask());

        IEnumerator<Wait> Ask()
        {
            yield return Wait.For(Get<WithoutTalks>()!.UntilQuiet());
            panel.ShowQuestInfo();
        }
    }
}
