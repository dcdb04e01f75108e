/*
 * Checks the purse: hearts that refill with time, boosters that make hearts free, prices that are
 * paid whole or refused, and the server time. The tests move the player's clock with Pass, forward
 * or back, and then read amounts and cooldown, so no test has to wait. The player comes with a
 * default library in which a heart takes 1800 seconds and five hearts are the most that time
 * brings.
 */
using Cloudlift.Game.Library;
using Cloudlift.Game.Model;
using static Cloudlift.Game.Tests.TestPlayer;

namespace Cloudlift.Game.Tests;

public sealed class EconomyTests : IDisposable
{
    readonly TestPlayer player = new();

    public void Dispose() => player.Dispose();

    /// <summary>
    /// While hearts refill, the cooldown is the time already run towards the next one: 3700 seconds
    /// give two hearts for 3600 and leave 100. From 4 hearts, 5000 seconds would leave 3200, but a
    /// full purse sets it to 0. The last row is a span in seconds too large for an int.
    /// </summary>
    [Theory]
    [InlineData(0, 1800, 0, 1800)] // due only after the full time
    [InlineData(0, 1801, 1, 1)]
    [InlineData(0, 3700, 2, 100)]
    [InlineData(4, 5000, 5, 0)] // full: the clock begins anew
    [InlineData(0, 90_000_000_000, 5, 0)]
    public void Hearts_come_back_with_time(int hearts, long seconds, int then, long cooldown)
    {
        player.Purse.ApplyReward(Reward.CreateWithItem(Reward.HeartsId, hearts));
        player.Clock.Pass(seconds);
        Assert.Equal((then, cooldown), (player.Purse.GetHeartsAmount(), player.Purse.HeartsCooldown));
    }

    [Theory]
    [InlineData(3600)]
    [InlineData(500_000_000)]
    public void A_clock_that_was_ahead_makes_nobody_wait_longer_than_for_one_heart(long ahead)
    {
        // The heart is given while the clock is ahead, and then the clock goes back, so the stored
        // time lies in the future. It must be drawn back to the present, or the next heart would
        // take the whole of ahead as well. The amount of 1 is the heart just given; the time
        // passed before it brought none.
        player.Clock.Pass(ahead);
        player.Purse.ApplyReward(Reward.CreateWithItem(Reward.HeartsId, 1));
        player.Clock.Pass(-ahead);
        Assert.Equal((1, 0), (player.Purse.GetHeartsAmount(), player.Purse.HeartsCooldown));
        player.Clock.Pass(1801);
        Assert.Equal(2, player.Purse.GetHeartsAmount());
    }

    [Fact]
    public void Hearts_are_left_alone_while_the_rules_are_unknown()
    {
        player.Purse.ApplyReward(Reward.CreateWithItem(Reward.HeartsId, 3));
        // An empty library has no heart rules, so 100,000 seconds neither add hearts nor touch the
        // three held.
        player.Get<ILibraryController>().LoadLibrary("{}");
        player.Clock.Pass(100_000);
        Assert.Equal(3, player.Purse.GetHeartsAmount());
    }

    [Theory]
    [InlineData(3, 2)]
    [InlineData(0, 0)]
    public void A_level_left_by_quitting_costs_a_heart_once(int hearts, int left)
    {
        player.Purse.ApplyReward(Reward.CreateWithItem(Reward.HeartsId, hearts));
        // The debt is kept over the restart, collected there and cleared with it, so the second
        // restart takes nothing. With no hearts the amount stays at 0 and does not go negative.
        player.Purse.NeedSpendEnergy(true);
        player.Restart();
        Assert.Equal(left, player.Purse.GetHeartsAmount());
        player.Restart();
        Assert.Equal(left, player.Purse.GetHeartsAmount());
    }

    [Fact]
    public void Unlimited_hearts_add_up_and_leave_the_inventory()
    {
        player.Purse.ApplyReward(Reward.CreateWithItem(UnlimitedHearts, 1));
        player.Clock.Pass(20 * 60);
        player.Purse.ApplyReward(Reward.CreateWithItem(UnlimitedHearts, 2));

        // Each booster is worth 30 minutes: 3 * 30 - 20 = 70 left. HeartsAmount says -1 while
        // hearts are unlimited, and the cooldown then counts the time remaining; GetHeartsAmount
        // still gives the real number, one heart from each booster.
        Assert.Equal((-1, 70 * 60), (player.Purse.HeartsAmount, player.Purse.HeartsCooldown));
        Assert.Equal(0, player.Purse.GetItemAmount(UnlimitedHearts));
        Assert.Equal(3, player.Purse.GetHeartsAmount());

        player.Clock.Pass(70 * 60 + 1);
        // The 4201 seconds are enough for two more hearts, so 3 becomes the full 5 once the
        // booster has run out.
        Assert.Equal(5, player.Purse.HeartsAmount);
    }

    [Fact]
    public void What_a_booster_makes_free_is_not_paid_and_stays_on_the_price()
    {
        player.Purse.ApplyReward(Reward.CreateWithItems([new(Reward.GoldId, 100), new(UnlimitedHearts, 1)]));
        var price = Reward.CreateWithItems([new(Reward.HeartsId, 1), new(Reward.GoldId, 30)]);

        Assert.True(player.Purse.ApplyCost(price));
        Assert.Equal((1, 70), (player.Purse.GetHeartsAmount(), player.Purse.GetItemAmount(Reward.GoldId)));
        // The heart is skipped while paying, but the price object must keep it, since a caller may
        // go on using the same object.
        Assert.Equal((1, 30), (price[Reward.HeartsId], price[Reward.GoldId]));
    }

    [Fact]
    public void A_price_is_paid_in_full_or_not_at_all()
    {
        player.Purse.ApplyReward(Reward.CreateWithItems([new(Reward.GoldId, 100), new(Wood, 1), new(Reward.HeartsId, 1)]));
        var changes = 0;
        // Subscribed after the reward, so changes counts only what the refused price does to the
        // inventory.
        player.Purse.Inventory.OnInventoryChanged += _ => changes++;

        var price = Reward.CreateWithItems([new(Reward.GoldId, 100), new(Wood, 2)]);
        Assert.False(player.Purse.ApplyCost(price));
        Assert.Equal((100, 1, 0), (player.Purse.GetItemAmount(Reward.GoldId), player.Purse.GetItemAmount(Wood), changes));
        // The answer names the first item that falls short with the full amount asked, 2, and not
        // the one piece that is missing.
        Assert.Equal("[31, 2]", player.Purse.FirstNotEnough(price).ToString());
        Assert.Equal(new ItemInfo(Wood, "wood", 2, 1, 1), player.Purse.Inventory.CreateItemsFromReward(price)[1]);

        Assert.True(player.Purse.ApplyCost(Reward.CreateWithItems([new(Reward.GoldId, 100), new(Wood, 1), new(Reward.HeartsId, 1)])));
        Assert.True(player.Purse.IsEmpty);
        player.Restart();
        // Amounts spent down to zero must not come back from the save.
        Assert.True(player.Purse.IsEmpty);
    }

    [Fact]
    public void The_server_sets_the_clock_and_the_device_cannot_cheat_it()
    {
        var timer = player.Get<CommandTimer>();
        Assert.Equal(player.Clock.Now.ToUnixTimeSeconds(), timer.GetRightSeconds());

        var server = player.Clock.Now.AddSeconds(100.5);
        // The half second in 100.5 shows that the difference to the server is kept in
        // milliseconds. From then on the right time is the device clock plus that difference, so
        // ten seconds on the device add ten here.
        timer.SetDelta(server.ToUnixTimeMilliseconds());
        player.Clock.Pass(10);
        Assert.Equal(server.AddSeconds(10).ToUnixTimeMilliseconds(), timer.GetRightTime());
    }
}
