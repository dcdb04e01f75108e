using Cloudlift.Game.Library;

namespace Cloudlift.Game.Tests.Library;

public class RewardTests
{
    [Theory]
    [InlineData("""{"gold": 0}""", "[3, 0]")]
    [InlineData("""{"energy": 2, "gold": 100, "item": [{"id": 20, "amount": 1}]}""", "[20, 1], [3, 100], [8, 2]")]
    [InlineData("""{"hearts": "5", "gems": 1.9}""", "[1, 1], [4, 5]")]
    [InlineData("{}", "")]
    public void A_reward_lists_its_items_in_a_fixed_order(string json, string entries) =>
        Assert.Equal(entries, RewardReader.Read(Json.Parse(json)).ToString());

    [Fact]
    public void An_item_may_stand_in_a_reward_only_once_but_collection_pieces_add_up()
    {
        Assert.Throws<FormatException>(() => RewardReader.Read(Json.Parse("""{"item": [{"id": 3, "amount": 5}], "gold": 1}""")));

        var pieces = RewardReader.ReadCollection(Json.Parse("""{"collection": [{"id": 5, "amount": 1}, {"id": 5, "amount": 2}]}"""));
        Assert.Equal("[5, 3]", pieces.ToString());
        Assert.True(pieces.IsCollection);
        Assert.False(Reward.CreateWithReward(pieces).IsCollection);
    }

    [Fact]
    public void Sums_and_products_keep_every_entry()
    {
        var a = Reward.CreateWithItems([new(1, 1), new(3, 2)]);
        var b = Reward.CreateWithItems([new(4, 1), new(3, 1)]);
        Assert.Equal("[4, 1], [3, 3], [1, 1]", (a + b).ToString());
        Assert.Equal("[1, 0], [3, 0]", (0 * a).ToString());
        Assert.Equal("[3, 0]", (Reward.CreateWithSoftCurrency(5) + Reward.CreateWithSoftCurrency(-5)).ToString());
        Assert.Equal("""{"4":1,"3":1}""", RewardHelper.AsJson(b).ToJsonString());
    }

    [Fact]
    public void A_reward_is_empty_when_its_amounts_sum_up_to_nothing()
    {
        var even = Reward.CreateWithItems([new(1, 5), new(3, -5)]);
        Assert.True(even.IsEmpty);
        Assert.Equal(1, even.Count);
        Assert.False(Reward.CreateWithHardCurrency(1).IsEmpty);
    }

    [Fact]
    public void What_a_design_table_holds_can_only_be_copied()
    {
        var price = RewardReader.Read(Json.Parse("""{"gold": 5}"""));
        Assert.Throws<InvalidOperationException>(() => price[Reward.GoldId] = 0);
        Assert.Throws<InvalidOperationException>(price.Clear);
        var copy = Reward.CreateWithReward(price);
        copy[Reward.GoldId] = 7;
        Assert.Equal(5, price.GetSoftCurrency());
    }

    [Fact]
    public void Each_variant_of_a_random_reward_has_its_collection_pieces_beside_it()
    {
        var random = RandomRewardReader.Read(Json.Parse("""
            [
              {"weight": 3, "reward": {"gold": 10, "collection": [{"id": 1001, "amount": 1}]}},
              {"weight": 1, "reward": {"gold": 50, "gems": 1}}
            ]
            """));
        Assert.Equal([3, 1], random.Each.Select(variant => variant.Weight));
        Assert.Equal([3, 1], random.EachCollection.Select(variant => variant.Weight));
        Assert.Equal("[1001, 1]", random.EachCollection[0].Variant.ToString());
        Assert.Equal([3, 1], random.AllItemIds);
        Assert.True(RandomReward.Empty.First.IsEmpty);

        var named = RandomRewardReader.Read(Json.Parse("""{"usual": {"weight": 2, "reward": {"gold": 1}}, "rare": {"weight": 1}}"""));
        Assert.Equal([2, 1], named.Each.Select(variant => variant.Weight));
    }
}
