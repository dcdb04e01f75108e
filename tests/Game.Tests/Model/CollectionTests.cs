/*
 * Checks how found collection pieces, craft recipes and opened chests are counted, announced and
 * kept over a restart. Each test drives one TestPlayer whose small JSON library sets the limits:
 * four chests, one artifact, two scroll items and two recipes. Pieces go in through
 * GameCollections, wood through the purse, and craft events answer to the purse. After Restart the
 * tests read everything through player.Info again instead of using references taken before it.
 */
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Game.Library;
using Cloudlift.Game.Model;
using static Cloudlift.Game.Tests.TestPlayer;

namespace Cloudlift.Game.Tests;

public sealed class CollectionTests : IDisposable
{
    const int Vase = 1;
    const int Map = 2;
    const int Poem = 3;

    readonly TestPlayer player = new("""
        {
            "episode": [{"id": 1, "order": 1, "chests": 4, "scrollReward": {"gold": 50}}],
            "collections": [
                {"id": 1, "episodeId": 1, "type": "artifact", "count": 1},
                {"id": 2, "episodeId": 1, "type": "scroll", "count": 3}, {"id": 3, "episodeId": 1, "type": "scroll", "count": 1}],
            "craft": [
                {"id": 1, "openCount": 0, "cost": {"item": [{"id": 31, "amount": 2}]}},
                {"id": 2, "openCount": 3, "cost": {"gold": 5}}]
        }
        """);

    /// <summary>
    /// Read from player.Info at each use, so a call after Restart does not go to a model fetched
    /// before it.
    /// </summary>
    IGameCollections Collections => player.Info.GameCollections;

    public void Dispose() => player.Dispose();

    [Fact]
    public void Finds_are_sorted_announced_and_shown_once()
    {
        using var log = Log.Capture();
        var told = new List<CollectionItemType>();
        Collections.OnGameCollectionChanged += notice => told.Add(notice.Value);
        // One reward mixes both types and an unknown id. The library type sorts 2 into scrolls and
        // 1 into artifacts, with one notice for each in the order of the reward; 99 lands in
        // neither result and only logs an error.
        var (artifacts, scrolls) = Collections.AddCollectionReward(Reward.CreateWithItems([new(Map, 2), new(Vase, 1), new(99, 1)]));

        Assert.Equal(("[1, 1]", "[2, 2]"), (artifacts.ToString(), scrolls.ToString()));
        Assert.Equal([CollectionItemType.Scroll, CollectionItemType.Artifact], told);
        Assert.Equal(["No in lib collection item 99"], log.Errors);

        player.Restart();
        Assert.True(Collections.IsUnviewedItem(Map));
        // Extracting gives an id once per piece found, hence Map twice, and uses the news up, so
        // the same call right after it is empty.
        Assert.Equal([Map, Map], Collections.ExtractNewItems(1, CollectionItemType.Scroll));
        Assert.Empty(Collections.ExtractNewItems(1, CollectionItemType.Scroll));
        // The Vase was not extracted, so there is still an unviewed artifact for this call to
        // clear.
        Collections.ClearUnviewedItems();
        Assert.False(Collections.HaveUnviewedItems(1, CollectionItemType.Artifact));
    }

    [Fact]
    public void A_collection_is_complete_with_at_least_all_its_pieces_and_pays_once()
    {
        // Two vases where one is needed still count as collected. Scrolls need 3 + 1 = 4 pieces
        // and two maps are held, which gives (2, 4).
        Collections.AddCollectionReward(Reward.CreateWithItems([new(Vase, 2), new(Map, 2)]));
        Assert.True(Collections.IsItemCollected(Vase));
        Assert.Equal((2, 4), Collections.GetCollectionStatus(1, CollectionItemType.Scroll));
        Assert.False(Collections.IsEpisodeCompleted(1));

        Collections.CompleteCollection(1, CollectionItemType.Scroll);
        Assert.True(Collections.IsEpisodeCompleted(1));
        // Completing added the third Map and the one Poem; the two maps found earlier had not been
        // extracted and come along.
        Assert.Equal([Map, Map, Map, Poem], Collections.ExtractNewItems(1, CollectionItemType.Scroll));

        Assert.Equal(50, Collections.ApplyEpisodeReward(1, CollectionItemType.Scroll)[Reward.GoldId]);
        player.Restart();
        Assert.True(Collections.IsCollectionRewardReceived(1, CollectionItemType.Scroll));
        // The received mark outlives the restart, so a second claim returns an empty reward and
        // the gold stays at 50.
        Assert.True(Collections.ApplyEpisodeReward(1, CollectionItemType.Scroll).IsEmpty);
        Assert.Equal(50, player.Purse.GetItemAmount(Reward.GoldId));
    }

    [Fact]
    public void Crafting_opens_better_recipes()
    {
        var craft = player.Info.Craft;
        var told = new List<string>();
        craft.OnCurRecipeChanged += () => told.Add($"recipe {craft.CurRecipe?.Id}");
        craft.OnCraftRequirementComplete += () => told.Add("ready");
        craft.OnAnyIngredientCollected += () => told.Add("some");

        Assert.Equal(1, craft.CurRecipe?.Id);
        player.Purse.ApplyReward(Reward.CreateWithItem(Wood, 1));
        player.Purse.ApplyReward(Reward.CreateWithItem(Wood, 1));
        // The first wood is 1 of 2 and only raises "some"; the second fills the recipe, and
        // "ready" comes before "some".
        Assert.Equal(["some", "ready", "some"], told);
        told.Clear();

        // The two pieces of wood still meet recipe 1 after the first and second completion. The
        // third reaches openCount 3 and brings recipe 2, whose 5 gold the purse lacks, so the
        // fourth announces nothing.
        for (var i = 0; i < 4; i++)
            craft.CompleteCraft(1);
        Assert.Equal(["ready", "ready", "recipe 2"], told);
        player.Restart();
        Assert.Equal((4, 2), (player.Info.Craft.CraftCompleteCount, player.Info.Craft.CurRecipe?.Id));
    }

    [Fact]
    public void Opened_chests_are_counted()
    {
        player.Info.ChestCollections.OpenChest(1);
        player.Info.ChestCollections.OpenChest(1);
        player.Restart();
        Assert.Equal((2, 4), player.Info.ChestCollections.GetEpisodeChestStatus(1));
        // An episode the library does not know gives zeros instead of failing.
        Assert.Equal((0, 0), player.Info.ChestCollections.GetEpisodeChestStatus(9));
    }
}
