using Cloudlift.Engine.Diagnostics;
using Cloudlift.Game.Library;
using Cloudlift.Game.Model;
using Cloudlift.Game.Transactions;
using static Cloudlift.Game.Tests.TestPlayer;

namespace Cloudlift.Game.Tests;

/// A crate (object 1) that costs wood, gives gold and pieces of collections and is part of a pile; two lamps (2 and 3).
public sealed class MapTransactionTests : IDisposable
{
    const int Feather = 1001, Scroll = 1002;

    readonly TestPlayer player = new("""
        {
            "mapItem": [{"id": 101}, {"id": 102}], "mapSimpleItem": [{"id": 301}],
            "mapItemStates": [
                {"itemId": 101, "order": 0, "cost": {"item": [{"id": 31, "amount": 2}]},
                    "reward": [{"weight": 1, "reward": {"gold": 5, "collection": [{"id": 1002, "amount": 1}, {"id": 1001, "amount": 1}]}}],
                    "actions": [{"name": "hint", "params": {"dialogId": 1}}, {"name": "nextState"}]},
                {"itemId": 101, "order": 1},
                {"itemId": 102, "order": 0, "actions": [{"name": "nextState", "params": {"libId": 102, "move": true}}]}, {"itemId": 102, "order": 1}],
            "mapSimpleItemStates": [{"itemId": 301, "order": 0, "reward": [{"weight": 1, "reward": {"gold": 1}}], "actions": [{"name": "deleteItem"}]}],
            "metaObject": [{"id": 7}],
            "metaState": [{"metaId": 7, "state": 0, "trigger": {"state": 0}, "reward": [{"weight": 1, "reward": {"gold": 9}}], "actions": [{"name": "musicStop"}]}, {"metaId": 7, "state": 1}],
            "collections": [{"id": 1001, "episodeId": 1, "type": "artifact", "count": 2}, {"id": 1002, "episodeId": 1, "type": "scroll", "count": 1}]
        }
        """);

    public MapTransactionTests()
    {
        foreach (var (id, libId) in (ReadOnlySpan<(int, uint)>)[(1, 101), (2, 102), (3, 102)])
            player.QuestItems.CheckIn(new(id, 11), libId);
        player.Get<IAllMapObjectsInternal>()[MapItemType.SimpleItem]!.CheckIn(new(1, 11), 301);
    }

    public void Dispose() => player.Dispose();

    int StateOf(int id) => player.QuestItems.GetOrCreateObject(new(id, 11)).State;

    [Fact]
    public void Using_a_thing_pays_gives_changes_it_and_tells_the_server()
    {
        using var log = Log.Capture();
        player.Start(UseItemTransaction.Create(1, MapItemType.QuestItem));
        player.Start(UseItemTransaction.Create(9, MapItemType.QuestItem));
        Assert.Empty(player.Journal());

        player.Get<IMetaItemInternal>().Init(7, [new(1, 11)]);
        player.Give(Wood, 3);
        var hash = player.StateHash();
        player.Start(UseItemTransaction.Create(1, MapItemType.QuestItem, soundEvent: "creak"));

        Assert.Equal((1, 14, 1), (player.Purse.GetItemAmount(Wood), player.Purse.GetItemAmount(Reward.GoldId), StateOf(1)));
        Assert.Equal((1, 1), (player.Info.GameCollections.GetScrollsCount(Feather), player.Info.GameCollections.GetScrollsCount(Scroll)));
        Assert.Equal(1, player.Info.MetaObjects.GetOrCreateItem(7).State);
        Assert.Equal($$"""{"libId":101,"level":11,"mapObjId":1,"state":0,"hash":"{{hash}}"}""", Assert.Single(player.Journal())["args"]!.ToJsonString());

        var seen = player.Watch();
        Assert.Equal(
            [VisualActionType.ShowCollectionOnDrop, VisualActionType.ShowCollectionOnDrop, VisualActionType.ShowReward, VisualActionType.Hint,
                VisualActionType.NextState, VisualActionType.StopMusic],
            seen.Select(action => action.Type));
        Assert.True(seen[0] is ShowCollectionOnDropActionData { Reward: var first } && first.Contains(Feather));
        Assert.True(seen[2] is ShowRewardActionData { Reward: var gold, BlocksTouch: false, SoundEvent: "creak" } && gold[Reward.GoldId] == 14);
        Assert.True(seen[4] is MapItemNextStateActionData { MapObjectId: 1, LibId: 0, ObjectIds: [1], NextStates: [1] });
        Assert.Empty(log.Errors);
    }

    [Fact]
    public void Things_of_one_kind_go_on_together()
    {
        player.Start(UseItemTransaction.Create(2, MapItemType.QuestItem));
        Assert.Equal((1, 1), (StateOf(2), StateOf(3)));
        Assert.True(Assert.Single(player.Watch()) is MapItemNextStateActionData { MapObjectId: 0, LibId: 102, NeedNavigation: true, ObjectIds: [2, 3], NextStates: [1, 1] });

        player.Act("setState", """{"libId": 102, "state": 0}""");
        player.Act("setState", """{"libId": 102, "state": -1}""");
        Assert.Equal((0, 0), (StateOf(2), StateOf(3)));
        Assert.Equal([VisualActionType.SetState], player.WatchKinds());
    }

    [Fact]
    public void Simple_things_are_told_apart()
    {
        player.Start(UseItemTransaction.Create(1, MapItemType.SimpleItem));
        Assert.True(player.Get<IAllMapObjectsInternal>()[MapItemType.SimpleItem]!.GetOrCreateObject(new(1, 11)).IsDeleted);
        Assert.Equal("UseSimpleItem", player.JournalNames());
        player.Act("nextState", """{"libId": 301}""", type: MapItemType.SimpleItem);
        Assert.Equal([VisualActionType.ShowReward, VisualActionType.DeleteItem], player.WatchKinds());
    }

    [Fact]
    public void What_starts_by_itself_belongs_to_what_led_to_it()
    {
        using var log = Log.Capture();
        player.Start(UseItemTransaction.Create(2, MapItemType.QuestItem, isAuto: true));
        Assert.Equal(1, StateOf(2));
        Assert.Empty(player.Journal());
        Assert.Single(log.Errors);
    }

    [Fact]
    public void Ways_open_step_by_step()
    {
        player.Act("entryRemoveClouds", """{"gameLevel": 11, "name": "pier"}""");
        Assert.True(player.Info.EntryPoints.IsOpen(11, "pier") && !player.Info.EntryPoints.IsUnlocked(11, "pier"));
        player.Act("entryUnlock", """{"gameLevel": 11, "name": "pier"}""");
        player.Act("entryUnlock", """{"gameLevel": 11}""");
        Assert.True(player.Info.EntryPoints.IsUnlocked(11, "pier"));
        Assert.Equal([VisualActionType.EntryPointMove, VisualActionType.EntryPointUnlock], player.WatchKinds());
    }
}
