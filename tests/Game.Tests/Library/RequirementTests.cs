using Cloudlift.Engine.Diagnostics;
using Cloudlift.Game.Library;

namespace Cloudlift.Game.Tests.Library;

public class RequirementTests
{
    [Theory]
    [InlineData("""{"item": {"id": 3, "amount": 100}}""", 100, true)]
    [InlineData("""{"item": {"id": 3, "amount": 100}}""", 99, false)]
    [InlineData("""{"item": {"id": 3}}""", 0, true)]
    [InlineData("""{"item": {"id": 3, "amount": {"statement": "<", "value": 5}}}""", 5, false)]
    [InlineData("""{"item": {"id": 3, "amount": {"statement": "in", "value": [2, 3]}}}""", 3, true)]
    [InlineData("""{"item": {"id": 3, "amount": {"statement": "in", "value": [2, 3]}}}""", 4, false)]
    [InlineData("""[{"item": {"id": 3, "amount": 1}}, {"item": {"id": 3, "amount": 7}}]""", 6, false)]
    [InlineData("""{}""", 0, true)]
    public void A_player_with_that_much_gold_meets_it_or_not(string json, int gold, bool met) =>
        Assert.Equal(met, RequirementsReader.Read(Json.Parse(json)).Meets(new Purse(gold)));

    [Fact]
    public void Judging_stops_as_soon_as_the_answer_is_known_and_collecting_never_does()
    {
        var two = RequirementsReader.Read(Json.Parse("""{"item": [{"id": 3, "amount": 100}, {"id": 1, "amount": 5}]}"""));
        var poor = new Purse(0);
        Assert.False(two.Meets(poor));
        Assert.Equal(1, poor.Asked);
        two.MeetsAll(poor);
        Assert.Equal(3, poor.Asked);
        Assert.False(Requirements.Empty.MeetsAny(poor));
    }

    [Fact]
    public void All_kinds_are_read_with_their_own_fields()
    {
        var read = RequirementsReader.Read(Json.Parse("""
            {
              "quest": {"id": 7, "status": 3}, "mission": {"value": 4}, "m3Level": {"value": 5}, "mapItem": {"id": 8, "state": 1},
              "metaItem": {"id": 9, "state": 2}, "gameLevel": {"id": 2}, "isDeleted": [{"id": 10, "value": 0}, {"id": 11}],
              "cutscene": {"id": 12, "status": 1}, "collection": {"episodeId": 1, "type": "scroll", "status": 1}, "action": {"completedId": 13}
            }
            """));
        var atLeast = (int value) => new CompareObject(CompareObject.Op.Ge, value);
        Assert.Equal(
            [
                new QuestRequirement(7, atLeast(3)), new MissionRequirement(atLeast(4)), new M3LevelRequirement(atLeast(5)),
                new MapItemRequirement(8, atLeast(1)), new MetaItemRequirement(9, atLeast(2)), new GameLevelRequirement(2),
                // Any number is "true", even 0.
                new DeleteItemRequirement(10, true), new DeleteItemRequirement(11, false),
                new CutsceneRequirement(12, atLeast(1)), new CollectionRequirement(1, CollectionItemType.Scroll, atLeast(1)),
                new ActionContainerRequirement(13),
            ],
            read.Each);
    }

    [Theory]
    [InlineData("""{"dragon": {"id": 1}, "gameLevel": {"id": 2}}""", 1, "Unknown requirement type dragon")]
    [InlineData("""{"item": 5}""", 0, "Wrong requirement json [item, 5]")]
    [InlineData("""5""", 0, "requirement unknown format:\n5")]
    [InlineData("""{"item": {"id": 3, "amount": {"statement": "==", "value": 1}}}""", 1, "Invalid json!")]
    public void What_cannot_be_understood_is_named_and_skipped(string json, int read, string warning)
    {
        using var log = Log.Capture();
        Assert.Equal(read, RequirementsReader.Read(Json.Parse(json)).Each.Count);
        Assert.StartsWith(warning, Assert.Single(log.Warnings));
    }

    [Fact]
    public void A_comparison_with_a_list_has_no_other_way_of_comparing()
    {
        var five = new CompareObject(CompareObject.Op.Eq, 5);
        Assert.True(five.CompareUsing(CompareObject.Op.Ge, 5));
        Assert.False(five.CompareUsing(CompareObject.Op.In, 5));
    }

    sealed class Purse(int gold) : DefaultRequirementVisitor
    {
        public int Asked { get; private set; }

        public override bool Check(ItemRequirement requirement)
        {
            Asked++;
            return requirement.Amount.Compare(requirement.Id == Reward.GoldId ? gold : 0);
        }
    }
}
