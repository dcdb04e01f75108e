/*
 * Reads requirements from JSON and judges them against one prepared player in two ways. The
 * checker from CommonCheckerFactory answers yes or no, limited by its flags;
 * ProgressRequirementVisitor counts how much is done and whether a building step can be paid. Both
 * are handed to what RequirementsReader returns, which leads them through its entries. The
 * constructor sets up the state that all the rows rely on, so a change there can turn many of
 * them.
 */
using Cloudlift.Game.Library;
using Cloudlift.Game.Model;

namespace Cloudlift.Game.Tests;

/// A player on level 11 who comes to match-3 level 1, holds 7 pieces of wood, has cleared thing 102 away and brought 101 to state 1.
public sealed class PlayerRequirementTests : IDisposable
{
    /// <summary>
    /// The wood decides the building rows: the next step of 103 costs the 7 pieces held, that of
    /// 101 costs 8 and one energy. Item 102 has no states and is only there to be deleted.
    /// </summary>
    readonly TestPlayer player = new("""
        {
            "mapItem": [{"id": 101}, {"id": 102}, {"id": 103}],
            "mapItemStates": [
                {"itemId": 101, "order": 0}, {"itemId": 101, "order": 1, "cost": {"energy": 1, "item": [{"id": 31, "amount": 8}]}},
                {"itemId": 103, "order": 0}, {"itemId": 103, "order": 1, "cost": {"item": [{"id": 31, "amount": 7}]}}],
            "metaObject": [{"id": 7}], "metaState": [{"metaId": 7, "state": 0, "trigger": {"state": 0}}],
            "collections": [{"id": 1, "episodeId": 1, "type": "scroll", "count": 3}]
        }
        """);

    public PlayerRequirementTests()
    {
        // The objects must be checked in before they can be moved on or deleted.
        foreach (var (number, libId) in new[] { (1, 101u), (2, 102u), (3, 103u) })
            player.QuestItems.CheckIn(new(number, 11), libId);
        player.QuestItems.NextState(new(1, 11));
        player.QuestItems.NextState(new(3, 11));
        player.QuestItems.DeleteObject(new(2, 11));
        player.Purse.ApplyReward(Reward.CreateWithItem(TestPlayer.Wood, 7));
        player.Info.GameCollections.AddCollectionItem(1);
        // Action 5 is started and never completed, which is what the completedId row needs.
        player.Get<IActionsContainerModel>().Start(5);
    }

    public void Dispose() => player.Dispose();

    /// <summary>
    /// Entries of one object must hold together, as in the row with mission and m3Level. A bare
    /// amount is met by 7 for 7 but not for 8; with a statement the value is compared as written,
    /// so holding none of item 99 meets "less than 1".
    /// </summary>
    [Theory]
    [InlineData("""{"item": {"id": 31, "amount": 7}}""", true)]
    [InlineData("""{"item": {"id": 31, "amount": 8}}""", false)]
    [InlineData("""{"item": {"id": 99, "amount": {"statement": "<", "value": 1}}}""", true)]
    [InlineData("""{"mission": {"value": 1}, "m3Level": {"value": 1}}""", true)]
    [InlineData("""{"m3Level": {"value": 2}}""", false)]
    [InlineData("""{"mapItem": {"id": 101, "state": 1}}""", true)]
    [InlineData("""{"mapItem": {"id": 101, "state": 2}}""", false)]
    [InlineData("""{"mapItem": {"id": 999, "state": 1}}""", true)] // unknown ones count as state 1
    [InlineData("""{"mapItem": {"id": 999, "state": 2}}""", false)]
    [InlineData("""{"isDeleted": {"id": 102, "value": true}}""", true)]
    [InlineData("""{"isDeleted": {"id": 101, "value": true}}""", false)]
    [InlineData("""{"isDeleted": {"id": 999, "value": false}}""", true)]
    [InlineData("""{"gameLevel": {"id": 11}}""", true)]
    [InlineData("""{"gameLevel": {"id": 12}}""", false)]
    [InlineData("""{"collection": {"episodeId": 1, "type": "scroll", "status": 1}}""", true)]
    [InlineData("""{"collection": {"episodeId": 1, "type": "scroll", "status": 2}}""", false)]
    [InlineData("""{"action": {"completedId": 5}}""", false)] // begun, not ended
    [InlineData("""{"quest": {"id": 1, "status": {"statement": "<", "value": 0}}}""", true)] // not of this episode
    [InlineData("""{"metaItem": {"id": 7, "state": 99}, "cutscene": {"id": 1, "status": 2}}""", true)] // nobody judges them
    public void Requirements_are_judged_by_what_the_player_has_done(string requirements, bool isMet)
    {
        var read = RequirementsReader.Read(Json.Parse(requirements));
        Assert.Equal(isMet, read.Meets(player.Get<CommonCheckerFactory>().Create(VisitorFlags.All)));
        // With no flags set no kind of requirement is judged, so the rows that are false above
        // pass here.
        Assert.True(read.Meets(player.Get<CommonCheckerFactory>().Create(VisitorFlags.None)));
    }

    /// <summary>
    /// A single item counts in pieces, 7 of 10, and may exceed the need, 7/5. Two entries count one
    /// each: enough wood but none of item 3 gives 1/2. Mission and collection are not measured and
    /// leave 1/1, like no requirements at all. The unknown item 999 gives 0/1 here, though the
    /// checker above takes it as state 1.
    /// </summary>
    [Theory]
    [InlineData("{}", "1/1", "1/1")]
    [InlineData("""{"item": {"id": 31, "amount": 10}}""", "7/10", "7/10")]
    [InlineData("""{"item": {"id": 31, "amount": {"statement": "<", "value": 5}}}""", "7/5", "7/5")]
    [InlineData("""{"item": [{"id": 31, "amount": 7}, {"id": 3, "amount": 5}]}""", "1/2", "1/2")]
    [InlineData("""{"mission": {"value": 9}, "collection": {"episodeId": 1, "type": "scroll", "status": 9}}""", "1/1", "1/1")]
    [InlineData("""{"mapItem": {"id": 101, "state": 2}}""", "0/1", "0/1", BuildingTask.Active)]
    [InlineData("""{"mapItem": {"id": 103, "state": 2}}""", "0/1", "0/1", BuildingTask.Ready)]
    [InlineData("""{"mapItem": {"id": 999, "state": 1}}""", "0/1", "0/1")]
    [InlineData("""{"isDeleted": {"id": 102, "value": true}, "gameLevel": {"id": 12}}""", "1/2", "1/2")]
    [InlineData("""{"isDeleted": {"id": 999, "value": false}}""", "0/1", "0/1")]
    [InlineData("""{"metaItem": {"id": 7, "state": 1}}""", "0/1", "1/1", BuildingTask.Ready)] // not shown
    public void Progress_is_measured(string requirements, string progress, string visual, BuildingTask building = BuildingTask.None)
    {
        // The order of the parts matters for the last row: 2 is deleted, 1 cannot be paid for and
        // 3 can. The search must go past the first two to arrive at Ready.
        player.Get<IMetaItem>().Init(7, [new(2, 11), new(1, 11), new(3, 11)]);
        var meter = player.Process.Create<ProgressRequirementVisitor>();
        // The same meter is used twice, so Begin has to clear everything; otherwise 1/2 would
        // become 2/4 in the second round.
        for (var again = 0; again < 2; again++)
        {
            meter.Begin();
            RequirementsReader.Read(Json.Parse(requirements)).MeetsAll(meter);
            Assert.Equal((progress, visual, building), (Text(meter.Progress), Text(meter.VisualProgress), meter.BuildingTask));
        }

        static string Text(RequirementProgress progress) => $"{progress.Have}/{progress.Need}";
    }
}
