/*
 * Checks what happens to the state when the model is replaced under a running game, when another
 * save is loaded and when a table cannot be read. ModelInstaller.Rebuild makes new model objects
 * from the storage, so a test that wants the new state has to fetch them through the player after
 * it. The last test follows the random seed through restart and rebuild.
 */
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Game.Library;
using Cloudlift.Game.Model;
using Cloudlift.Game.Saves;
using Cloudlift.Game.Startup;

namespace Cloudlift.Game.Tests;

public sealed class ModelTests
{
    [Fact]
    public void The_model_is_built_anew_while_the_game_runs()
    {
        using var player = new TestPlayer();
        player.Purse.ApplyReward(Reward.CreateWithItem(TestPlayer.Wood, 5));
        var old = player.Purse;

        player.Get<ModelInstaller>().Rebuild();
        Assert.NotSame(old, player.Purse);
        // Payable and Purse must be one object in the new model too, or payments and rewards would
        // change two different amounts.
        Assert.Same(player.Info.Payable, player.Purse);
        Assert.Equal(5, player.Purse.GetItemAmount(TestPlayer.Wood));

        // The old purse still takes the reward, but its 100 must not reach the save: the result is
        // 5 + 1 = 6.
        old.ApplyReward(Reward.CreateWithItem(TestPlayer.Wood, 100)); // somebody still holds it
        player.Purse.ApplyReward(Reward.CreateWithItem(TestPlayer.Wood, 1));
        player.Restart();
        Assert.Equal(6, player.Purse.GetItemAmount(TestPlayer.Wood));
    }

    [Fact]
    public void Another_save_moves_in_and_the_old_state_stays_out()
    {
        using var player = new TestPlayer();
        player.Purse.ApplyReward(Reward.CreateWithItem(TestPlayer.Wood, 5));
        // The query puts 70 in place of the 5. From here until Rebuild the old model is out of
        // date, and the reward given to it must not overwrite the 70 or add to it.
        player.Storage.Restore(() => player.Storage.RunQuery("update Item set amount = 70"));
        player.Purse.ApplyReward(Reward.CreateWithItem(TestPlayer.Wood, 1)); // too late, on the old model
        player.Get<ModelInstaller>().Rebuild();
        Assert.Equal(70, player.Purse.GetItemAmount(TestPlayer.Wood));
    }

    [Fact]
    public void A_damaged_table_costs_that_table_only()
    {
        using var player = new TestPlayer();
        player.Purse.ApplyReward(Reward.CreateWithItem(TestPlayer.Wood, 5));
        player.Storage.Save();
        // Reading the objects now fails because their table is gone. Only that container may begin
        // empty, with a single error, while the wood comes from its own table.
        player.Storage.RunQuery("alter table QuestItem rename to Lost");

        using var log = Log.Capture();
        player.Get<ModelInstaller>().Rebuild();
        Assert.Equal(5, player.Purse.GetItemAmount(TestPlayer.Wood));
        Assert.StartsWith("[GAME INIT] MapObjectContainer begins empty", Assert.Single(log.Errors));
    }

    [Fact]
    public void Chance_goes_on_where_it_was()
    {
        using var player = new TestPlayer();
        // The weights are 0, 3 and 1, so the first variant must never be drawn; it is also empty,
        // and Draw would find no entry at Each[0].
        var variants = new WeightedRewards[] { new(0, Reward.CreateEmpty()), new(3, Reward.CreateWithItem(1, 1)), new(1, Reward.CreateWithItem(2, 1)) };
        int[] Draw(int count) => [.. Enumerable.Range(0, count).Select(_ => RandomRewardHelper.GetReward(player.Get<IGeneratorInternal>(), variants).Each[0].Key)];

        Draw(1);
        var seed = player.Info.Generator.Seed;
        var first = Draw(40);
        player.Restart();
        var second = Draw(40);
        // With 80 draws at three to one, the chance that item 2 never comes up is about one in ten
        // billion.
        Assert.Equal([1, 2], first.Concat(second).Distinct().Order());

        player.Storage.Save();
        // Puts back the seed noted before the draws. The same 80 results in one run show that the
        // restart between the two halves neither lost nor repeated a draw.
        player.Storage.RunQuery("update IntegerValues set value = ? where id = ?", (long)seed, (int)IntegerType.seed);
        player.Get<ModelInstaller>().Rebuild();
        Assert.Equal([.. first, .. second], Draw(80));

        seed = player.Info.Generator.Seed;
        // The only variant left has weight 0, so there is nothing to choose between and the seed
        // must not move on.
        RandomRewardHelper.GetReward(player.Get<IGeneratorInternal>(), variants[..1]);
        Assert.Equal(seed, player.Info.Generator.Seed);
    }
}
