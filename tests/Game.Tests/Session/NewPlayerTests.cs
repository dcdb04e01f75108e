using Cloudlift.Engine.Assets;
using Cloudlift.Game.Library;
using Cloudlift.Game.Match3.Tutorials;
using Cloudlift.Game.Model;
using Cloudlift.Game.Saves;
using Cloudlift.Game.Transactions;

namespace Cloudlift.Game.Tests.Session;

/// What a new player gets belongs to the save: on a computer where somebody has played before they get it, too.
public sealed class NewPlayerTests : IDisposable
{
    readonly Folder data = new(Directory.CreateTempSubdirectory("anew").FullName);

    public void Dispose() => Directory.Delete(data.Root, recursive: true);

    [Fact]
    public void Each_new_save_begins_with_the_gift_and_the_first_lesson_however_it_came_to_be()
    {
        PlayTheBeginning();
        new SavesTool(data, SaveFolder.Program).BeginAnew();
        PlayTheBeginning();
        Directory.Delete(data.Resolve("saves"), recursive: true);
        PlayTheBeginning();
        foreach (var file in Directory.GetFiles(data.Resolve("saves"), "DataStorage.*"))
            File.WriteAllText(file, "no save any more");
        PlayTheBeginning();

        // What was kept comes back as it was, and its player knows what they have learned.
        new SavesTool(data, SaveFolder.Program).LoadSave(SavesTool.Replaced);
        using var old = new PlayedGame(data: data, hasLessons: true);
        Assert.Equal((0, 0), (old[Reward.GoldId], old.Hearts));
        Assert.True(new LearnedSkills(old.Get<IPlayer>()).Has(BoardSkill.Swap));
    }

    [Theory]
    [InlineData(12, true)]
    [InlineData(1, false)]
    public void What_was_learned_in_an_earlier_version_is_known_to_whoever_has_played_with_it(int mission, bool isKnown)
    {
        using (var game = new PlayedGame(data: data))
            game.Get<ITransactionController>().StartTransaction(TestSetMissionTransaction.Create(mission));
        var earlier = new Preferences(data);
        earlier.Set("BoardSkills", "Swap Gloves");
        earlier.Save();
        using (var game = new PlayedGame(data: data))
        {
            var skills = new LearnedSkills(game.Get<IPlayer>());
            Assert.Equal((isKnown, isKnown, false), (skills.Has(BoardSkill.Swap), skills.Has(BoardSkill.Gloves), skills.Has(BoardSkill.TapBomb)));
        }
        new SavesTool(data, SaveFolder.Program).BeginAnew();
        using var anew = new PlayedGame(data: data);
        Assert.False(new LearnedSkills(anew.Get<IPlayer>()).Has(BoardSkill.Swap));
    }

    /// Learns to swap, and spends what there is.
    void PlayTheBeginning()
    {
        using (var game = new PlayedGame(data: data, hasLessons: true))
        {
            Assert.Equal((300, 5), (game[Reward.GoldId], game.Hearts));
            game.EnterLevel();
            Assert.True(game.Host.RunUntil(() => game.Stage.Find<M3TutorialDispatcher>()!.Lesson == BoardSkill.Swap, 10));
            new LearnedSkills(game.Get<IPlayer>()).Add(BoardSkill.Swap); // as the first swap does
            foreach (var (item, amount) in game.Payable.Inventory.Each.ToArray())
                game.Get<IPayableMutable>().ApplyCost(Reward.CreateWithItem(item, amount));
        }
        using var again = new PlayedGame(data: data, hasLessons: true);
        Assert.Equal((0, 0), (again[Reward.GoldId], again.Hearts));
    }
}
