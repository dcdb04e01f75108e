using System.Numerics;
using Cloudlift.Engine.Animation;
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Routines;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Library;
using Cloudlift.Game.Map.Rewards;
using Cloudlift.Game.Model;
using Cloudlift.Game.Transactions;
using static Cloudlift.Game.Gui.Widgets;

namespace Cloudlift.Game.Map.Windows.Collections;

/// What the player has found on the islands, one island a page: a torn picture, and things that people forgot.
/// Pieces of an island that lies behind can be bought; a complete collection pays once.
public sealed class CollectionViewDialog(CollectionItemType first) : Dialog
{
    const float Width = Style.Wide - 2 * Style.PanelPadding, Height = 610, PrizeWidth = 390;

    /// Either collection fits in, so that the prize beside it stays where it is.
    const float ItemsWidth = 1040;

    [Inject] readonly IGameCollections gameCollections = null!;
    [Inject] readonly LibCollections libCollections = null!;
    [Inject] readonly LibChapter libEpisode = null!;
    [Inject] readonly LibItems libItems = null!;
    [Inject] readonly LibRule libRule = null!;
    [Inject] readonly IChapter chapter = null!;
    [Inject] readonly IPayable payable = null!;
    [Inject] readonly ITransactionController transactionController = null!;
    [Inject(Optional = true)] readonly WindowRewards? rewards = null;

    readonly Area book = new(), page = new();
    readonly Group turned = new();
    readonly Animator turn = new() { Unscaled = true };
    SceneObject back = null!, on = null!, stars = null!, chest = null!;
    LocalizationLabel title = null!;
    Tabs tabs = null!;
    int[] episodes = [];
    int shown, selected;

    int Episode => episodes[shown];
    CollectionItemType Type => tabs.Chosen == 0 ? CollectionItemType.Scroll : CollectionItemType.Artifact;

    /// Its island lies behind: what is missing there can only be bought.
    bool IsPast => Episode != chapter.CurrentChapter;

    protected internal override DialogType DialogType => DialogType.CollectionsViewDialog;
    protected override GuiSoundEvents OpenSound =>
        gameCollections.HaveNewItems(chapter.CurrentChapter, CollectionItemType.Scroll) || gameCollections.HaveNewItems(chapter.CurrentChapter, CollectionItemType.Artifact)
            ? GuiSoundEvents.QuestComplete : base.OpenSound;

    protected internal override SceneObject Build()
    {
        // Only islands that the player has seen.
        episodes = [.. libEpisode.EpisodesOrder.TakeWhile(id => id != chapter.CurrentChapter), chapter.CurrentChapter];
        shown = episodes.Length - 1;
        page.Size = book.Size = Room;
        return Window(nameof(CollectionViewDialog), Room.X + 2 * Style.PanelPadding, 0, this,
            Title($"EPISODE_{Episode}").As<LocalizationLabel>(out title), CloseButton(Close),
            Tabs(_ => Show(), "COLLECTIONS_SCROLLS", "COLLECTIONS_ARTIFACTS").As<Tabs>(out tabs),
            new SceneObject("Book", book, new SceneObject("Page", page, turned, turn),
                (back = RoundButton("icon_left", () => Turn(-1), Style.Calm, 104, GuiSoundEvents.Page)).At(Anchors.Left, -Style.PanelPadding),
                (on = RoundButton("icon_right", () => Turn(1), Style.Calm, 104, GuiSoundEvents.Page)).At(Anchors.Right, Style.PanelPadding)))
            .With(stars = Counter("items/energy", new ItemCounter(Reward.EnergyId)).Corner(Anchors.TopLeft, 30));
    }

    protected override void Created()
    {
        turn.Layer().State("Turned", new Clip("Turned").Value(v => turned.Opacity = v, (0, 0), (0.2f, 1, Ease.Linear)));
        tabs.Chosen = first == CollectionItemType.Scroll ? 0 : 1;
        Show();
    }

    /// The prize stands beside its collection, or below it.
    Vector2 Room => IsOnHighScreen ? new(ItemsWidth, 2 * Height) : new(Width, Height);

    protected override void Reshape()
    {
        page.Size = book.Size = Room;
        Widen(Object, Room.X + 2 * Style.PanelPadding);
        Show();
    }

    protected override void Destroyed() => gameCollections.ClearUnviewedItems();

    void Turn(int way)
    {
        shown = Math.Clamp(shown + way, 0, episodes.Length - 1);
        selected = 0;
        title.SetTextIdent($"EPISODE_{Episode}");
        title.UpdateText();
        Show();
    }

    void Show()
    {
        foreach (var old in page.Object.Children)
        {
            old.Active = false;
            old.Destroy();
        }
        (back.Active, on.Active) = (shown > 0, shown < episodes.Length - 1);
        stars.Active = IsPast && gameCollections.GetCollectionStatus(Episode, Type) is var (found, all) && found < all; // they buy the rest
        var news = gameCollections.ExtractNewItems(Episode, Type);
        var shelf = new SceneObject("Items", new Area(ItemsWidth, Height), new Row { Spacing = Style.Gap });
        GameCollectionItem[] items = [.. gameCollections.GetEpisodeCollection(Episode, Type)];
        if (Type == CollectionItemType.Scroll)
            shelf.With(Puzzle(items, news));
        else
        {
            if (selected == 0 && (selected = gameCollections.GetLastCollected(Episode, Type)) > 0)
                gameCollections.ViewItem(selected); // its words stand there
            shelf.With(Places(items, news), Description());
        }
        page.Object.Add(new SceneObject("Shown", Area.Fill(), IsOnHighScreen ? new Column { Spacing = Style.Gap } : new Row { Spacing = Style.Gap }, shelf, Prize()));
        turn.Play("Turned");
    }

    // ---- The torn picture

    SceneObject Puzzle(GameCollectionItem[] items, List<int> news)
    {
        const int Columns = 3;
        const float Scale = 1.45f;
        var (cell, piece) = (new Vector2(640 / 3f, 200) * Scale, new Vector2(240, 220) * Scale);
        var puzzle = new SceneObject("Puzzle", new Area(640 * Scale + 40, 400 * Scale + 30), new Picture("interface/panel_inset") { TakesPointer = false });
        for (var i = 0; i < items.Length; i++)
        {
            var (id, isThere) = (items[i].Id, gameCollections.IsItemCollected(items[i].Id));
            var part = new SceneObject($"Piece {i + 1}", new Area(piece.X, piece.Y), Found($"collections/puzzle_ep{Episode}_{i + 1}", isThere, hides: 0.74f))
                .At(Anchors.Center, (i % Columns - 1) * cell.X, (0.5f - i / Columns) * cell.Y);
            if (!isThere && IsPast)
                part.Add(BuyButton(id).At(Anchors.Center));
            if (news.Contains(id))
            {
                gameCollections.ViewItem(id);
                part.Add(Arrives(part));
            }
            puzzle.Add(part);
        }
        return gameCollections.GetCollectionStatus(Episode, CollectionItemType.Scroll) is var (have, total) && have >= total ? puzzle.With(Whole(isNew: news.Count > 0)) : puzzle;
    }

    /// The tears go, a moment after the last piece has come.
    SceneObject Whole(bool isNew)
    {
        var (group, motion) = (new Group(), new Animator { Unscaled = true });
        if (isNew)
            motion.Layer().State("Joined", new Clip("Joined").Value(v => group.Opacity = v, (0, 0), (1.2f, 0), (1.7f, 1, Ease.Linear)));
        return new("Whole", new Area(976, 610), group, motion, new Picture($"collections/puzzle_ep{Episode}") { KeepsAspect = true, TakesPointer = false });
    }

    /// A shape is all that is known of the others, or a little more.
    static Picture Found(string picture, bool isThere, float hides = 1) => new(picture)
    {
        KeepsAspect = true, TakesPointer = false,
        Fill = isThere ? Engine.Drawing.Color.Clear : Style.PaleInk.WithAlpha(hides), Color = Engine.Drawing.Color.White.WithAlpha(isThere ? 1 : 0.35f),
    };

    static Animator Arrives(SceneObject part)
    {
        var motion = new Animator { Unscaled = true };
        motion.Layer().State("New", new Clip("New").Scale(part, (0, 1.5f), (0.5f, 1.5f), (0.85f, 1, Ease.Overshoot)));
        return motion;
    }

    // ---- Things that people forgot

    SceneObject Places(GameCollectionItem[] items, List<int> news)
    {
        var places = new SceneObject("Places", new Area { Fit = Fit.Both }, new Grid(262, 290) { Columns = 2, Spacing = 16 });
        foreach (var item in items)
        {
            var isThere = gameCollections.IsItemCollected(item.Id);
            var place = Card(262, 290, item.Id == selected, Space(), new SceneObject("Thing", new Area(180, 180), Found($"collections/ARTIFACT_{item.Id}", isThere)), Space())
                .With(new Button(() => Select(item.Id)), new GuiButtonClickSound());
            if (gameCollections.IsUnviewedItem(item.Id))
                place.Add(Badge("!", "red", 56).At(Anchors.TopRight, -22, -22));
            if (!isThere && IsPast)
                place.Add(BuyButton(item.Id).At(Anchors.Bottom, 0, 44));
            if (news.Contains(item.Id))
                place.Add(Arrives(place));
            places.Add(place);
        }
        return places;
    }

    void Select(int item)
    {
        selected = item;
        gameCollections.ViewItem(item);
        Show();
    }

    SceneObject Description()
    {
        var box = new SceneObject("Description", new Area(470, 596), new Column { Spacing = 14 });
        if (selected == 0)
            return box.With(Text("COLLECTIONS_NONE"));
        var isThere = gameCollections.IsItemCollected(selected);
        box.With(new SceneObject("Thing", new Area(300, 300), Found($"collections/ARTIFACT_{selected}", isThere)));
        return isThere
            ? box.With(Text($"ARTIFACT_NAME_{selected}", Style.Heavy), Text($"ARTIFACT_TITLE_{selected}_1"), Text($"ARTIFACT_TITLE_{selected}_2"))
            : box.With(Text("WINDOW_COLLECTION_ARTIFACT_NOCOLLECTED_HINT_HEAD", Style.Heavy));
    }

    // ---- What a complete collection pays

    /// What runs for a time is counted in minutes.
    string AmountOf(int itemId, int amount) =>
        libRule.TimeBoosters.TryGetValue(itemId, out var seconds) ? $"{amount * seconds / 60}:{amount * seconds % 60:D2}" : Number(amount);

    SceneObject Prize()
    {
        var (have, total) = gameCollections.GetCollectionStatus(Episode, Type);
        var (isComplete, isPaid) = (have >= total, gameCollections.IsCollectionRewardReceived(Episode, Type));
        var rest = gameCollections.GetRestCost(libEpisode, Episode, Type)[Reward.EnergyId];
        var card = Card(PrizeWidth, 596, isComplete && !isPaid, Value($"{Math.Min(have, total)}/{total}", Style.Large), chest = Icon(isPaid ? "chest_open" : "chest", 190),
            Row([.. gameCollections.GetEpisodeReward(Episode, Type).Each.Select(entry => Lot($"items/{libItems[entry.Key].AssetName}", AmountOf(entry.Key, entry.Value), 110))]), Space());
        return (isComplete, isPaid) switch
        {
            (_, true) => card.With(Words("COLLECTIONS_PAID", 330)),
            (true, _) => card.With(Button("COLLECTIONS_OPEN", Claim, Style.Good)),
            _ when IsPast => card.With(Words("COLLECTIONS_COMPLETE", 330, 1), Button("Complete", Complete, Style.Good, Price(rest, "items/energy", 44)).Sized(260, 100)),
            _ => card.With(Words("COLLECTIONS_HINT", 330, 3, 34)),
        };
    }

    SceneObject BuyButton(int item) =>
        Button("Buy", () => Buy(item), Style.Good, Price(libEpisode.GetCollectionItemCost(Episode, Type)[Reward.EnergyId], "items/energy", 36)).Sized(150, 84);

    void Buy(int item)
    {
        if (libCollections[item] is null)
            Log.Error($"BuyCollectionItem, no info for collection item {item}");
        else if (CanPay(libEpisode.GetCollectionItemCost(Episode, Type)))
        {
            transactionController.StartTransaction(BuyCollectionItemTransaction.Create(item));
            selected = item;
            Show();
        }
    }

    void Complete()
    {
        if (!CanPay(gameCollections.GetRestCost(libEpisode, Episode, Type)))
            return;
        transactionController.BuyRestOfCollection(gameCollections, payable, libEpisode, Episode, Type);
        Show();
    }

    /// Stars come from levels: who has too few is sent there.
    bool CanPay(Reward cost)
    {
        if (payable.CheckCost(cost))
            return true;
        Close();
        transactionController.StartVisualTransaction(new EnterMissionActionData());
        return false;
    }

    void Claim()
    {
        var payment = EpisodeRewardTransaction.Create(Episode, Type);
        transactionController.StartTransaction(payment);
        Run(Pay(payment.EpisodeReward));
    }

    /// It flies out of the open chest, and then the window has done its work.
    IEnumerator<Wait> Pay(Reward reward)
    {
        Show();
        if (rewards != null)
            yield return Wait.For(rewards.Pay(chest, reward));
        Close();
    }
}
