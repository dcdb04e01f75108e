/*
 * Checks how map objects step through their library states, and how meta objects made of such
 * parts and pieces of scenery keep their own. The constructor checks in a bridge and two bushes on
 * level 11 and one bush on level 12, then writes each notice into told, which the tests compare in
 * order. An ObjectId is a number with its level, while a library id can stand for several objects.
 * Those listeners belong to the model of that moment, so after Restart the tests ask the player
 * for the objects again.
 */
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Game.Library;
using Cloudlift.Game.Model;
using Cloudlift.Game.Saves;

namespace Cloudlift.Game.Tests;

public sealed class MapTests : IDisposable
{
    const int Bridge = 101;
    const int Bush = 102;

    static readonly ObjectId TheBridge = new(1, 11);
    static readonly ObjectId LeftBush = new(2, 11);
    static readonly ObjectId RightBush = new(3, 11);
    static readonly ObjectId FarBush = new(4, 12);

    /// <summary>
    /// The bridge has states 0, 1 and 3; the gap at 2 is what stops NextState later. Meta object 7
    /// goes from 0 to 1 when a part reaches state 1, and from 1 to 2 when a part is deleted; state
    /// 2 has no row.
    /// </summary>
    readonly TestPlayer player = new("""
        {
            "mapItem": [{"id": 101}, {"id": 102}],
            "mapItemStates": [
                {"itemId": 101, "order": 0, "cost": {"item": [{"id": 31, "amount": 2}]}, "reward": [{"weight": 1, "reward": {"gold": 5}}]},
                {"itemId": 101, "order": 1, "isAutoStart": 1},
                {"itemId": 101, "order": 3},
                {"itemId": 102, "order": 0}, {"itemId": 102, "order": 1}],
            "metaObject": [{"id": 7}],
            "metaState": [
                {"metaId": 7, "state": 0, "trigger": {"state": [1]}, "reward": [{"weight": 1, "reward": {"gold": 9}}], "actions": [{"name": "hint"}]},
                {"metaId": 7, "state": 1, "trigger": {"delete": true}}]
        }
        """);

    readonly List<string> told = [];

    public MapTests()
    {
        var objects = player.QuestItems;
        objects.CheckIn(TheBridge, Bridge);
        objects.CheckIn(LeftBush, Bush);
        objects.CheckIn(RightBush, Bush);
        objects.CheckIn(FarBush, Bush);
        // Added after the check-ins, so told holds only what the test itself causes.
        objects.OnAutoStart += notice => told.Add($"start {notice.Value.Id}");
        // The state is read from the container inside the listener, so the text shows that the new
        // state is stored before the notice goes out.
        objects.OnChanged += notice => told.Add($"change {notice.Value.Id} to {objects.GetOrCreateObject(notice.Value).State}");
        objects.OnDelete += notice => told.Add($"delete {notice.Value.Id} {notice.Flags}");
    }

    public void Dispose() => player.Dispose();

    [Fact]
    public void Objects_go_on_state_by_state()
    {
        using var log = Log.Capture();
        var objects = player.QuestItems;
        // Checking in alone makes no entry; an object is listed here only after something has
        // changed it.
        Assert.Empty(objects.EachItem);
        // GetNextState only looks ahead. It gives the same answer as the real step after it, and
        // told shows one change, not two.
        Assert.Equal(new(true, 1, TheBridge), objects.GetNextState(TheBridge));
        Assert.Equal(new(true, 1, TheBridge), objects.NextState(TheBridge));
        // State 1 has isAutoStart, and its start is announced before the change.
        Assert.Equal(["start 1", "change 1 to 1"], told);
        Assert.Empty(log.Errors);

        Assert.Equal(new(false, -1, TheBridge), objects.NextState(TheBridge)); // there is no state 2
        Assert.Equal(["[MODEL] MapItemState is invalid 1 => libId: 101  level: 11 state: 1 del: False"], log.Errors);
        Assert.False(objects.SetStateByLibId(Bridge, 4)); // beyond the last
        Assert.Equal(1, objects.GetOrCreateObject(TheBridge).State);
        // Setting a state directly may jump over the gap from 1 to 3; it only has to be a state
        // the library has for the item.
        Assert.True(objects.SetStateByLibId(Bridge, 3));
        Assert.False(objects.NextState(new(99, 11)).IsOk); // never checked in

        player.Restart();
        Assert.True(player.QuestItems.TryGetByLibId(Bridge, out var bridge) && bridge.State == 3);
    }

    [Fact]
    public void What_goes_by_library_id_concerns_this_level_only()
    {
        var objects = player.QuestItems;
        Assert.Equal([new(true, 1, LeftBush), new(true, 1, RightBush)], objects.NextStateByLibId(Bush));
        Assert.Equal(0, objects.GetOrCreateObject(FarBush).State);
        // Only the first matching object on the level is deleted, number 2. The second call finds
        // the same one again, still returns true and marks its notice IsDeleted; the right bush is
        // not touched.
        Assert.True(objects.DeleteByLibId(Bush));
        Assert.True(objects.DeleteByLibId(Bush));
        Assert.Equal(["change 2 to 1", "change 3 to 1", "delete 2 MapItem", "delete 2 IsDeleted"], told);
        Assert.False(objects.DeleteByLibId(999));
    }

    [Fact]
    public void Using_an_object_needs_its_price()
    {
        var objects = player.QuestItems;
        Assert.False(objects.CanUseObject(TheBridge));
        // As long as the price cannot be paid the reward reads as empty; two pieces of wood turn
        // it into 5 gold.
        Assert.True(objects.GetObjectReward(TheBridge).IsEmpty);
        player.Purse.ApplyReward(Reward.CreateWithItem(TestPlayer.Wood, 2));
        Assert.True(objects.CanUseObject(TheBridge));
        Assert.Equal(5, objects.GetObjectReward(TheBridge)[Reward.GoldId]);
    }

    [Fact]
    public void A_new_episode_forgets_the_objects_of_other_levels()
    {
        var objects = player.QuestItems;
        Assert.Equal(11, player.Info.GameLevel.CurrentLevel);
        // The far bush is changed first, so it is the first entry found by library id, although it
        // lies on another level.
        objects.NextState(FarBush);
        objects.NextState(RightBush);
        Assert.True(objects.TryGetByLibId(Bush, out var first) && first.Id == FarBush.Id);

        // Level 11 is current up to this call, so the right bush is kept and the far bush on level
        // 12 is dropped. Lookup by library id must then lead to the one that is left.
        player.Info.Chapter.GoToChapter(2, 21);
        Assert.Equal([RightBush.Id], objects.EachItem.Select(item => item.Id));
        Assert.True(objects.TryGetByLibId(Bush, out first) && first.Id == RightBush.Id);
        Assert.False(objects.TryGetObject(FarBush, out _));
        player.Restart();
        Assert.Single(player.QuestItems.EachItem);
    }

    [Fact]
    public void A_meta_object_follows_its_parts()
    {
        var meta = player.Get<IMetaItemInternal>();
        Assert.False(meta.IsPartOf(LeftBush));
        meta.Init(7, [LeftBush, RightBush]);

        Assert.False(meta.ItemChangeState(LeftBush, 0));
        // Asked before the step, because actions and reward belong to the state the meta object is
        // in now.
        Assert.Equal(("hint", 9), (meta.GetActions(LeftBush)[0].Name, meta.GetReward(LeftBush)[Reward.GoldId]));
        Assert.True(meta.ItemChangeState(LeftBush, 1));
        // The meta object is in state 1 by now and waits for a deletion, so a second part reaching
        // state 1 moves nothing.
        Assert.False(meta.ItemChangeState(RightBush, 1));

        player.Restart();
        meta = player.Get<IMetaItemInternal>();
        // The parts are not remembered and must be given again after a restart, but the state 1
        // is, so one deletion leads to 2.
        meta.Init(7, [LeftBush, RightBush]);
        Assert.True(meta.DeleteItem(RightBush));
        Assert.Equal(2, meta.GetOrCreateItem(7).State);

        // Past the last state nothing leads on.
        Assert.False(meta.DeleteItem(RightBush) || meta.IsValidTrigger(LeftBush, 1, isDelete: false));
        Assert.True(meta.GetReward(LeftBush).IsEmpty);
    }

    [Fact]
    public void Scenery_is_known_by_its_name_when_its_kind_is_not()
    {
        var decor = player.Info.Decor;
        decor.SetActive(new(1, "flag", 5), false);
        decor.PlayAnimation(new(1, "flag", 0), "wave");
        // Entries with 5 and with 0 are kept apart: switching the first off leaves the other
        // active. The 0 is asked before and after the 5, so one question must not change the
        // answer to the next.
        Assert.Equal((true, false, true), (decor.IsActive(new(1, "flag", 0)), decor.IsActive(new(1, "flag", 5)), decor.IsActive(new(1, "flag", 0))));
        Assert.False(decor.IsActive(new(2, "flag", 0)));
    }
}
