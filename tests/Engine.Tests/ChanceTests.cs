using Cloudlift.Engine.Chance;

namespace Cloudlift.Engine.Tests;

public class ChanceTests
{
    [Fact]
    public void A_seed_gives_the_same_sequence_for_ever()
    {
        var generator = new LinearCongruentialGenerator(1);
        Assert.Equal([16807u, 282475249, 1622650073, 984943658, 1144108930], Enumerable.Range(0, 5).Select(_ => generator.Generate()));
        generator.Seed = 1;
        Assert.Equal([7, 9, 3, 8, 0], Enumerable.Range(0, 5).Select(_ => generator.GenerateInt(0, 9)));
        generator.Seed = 1;
        Assert.Equal([3, 2, 0, 1], generator.ArrayShuffle([0, 1, 2, 3]));
        Assert.NotEqual(0u, new LinearCongruentialGenerator().Seed);
    }

    [Theory]
    [InlineData(0u, 0u)]
    [InlineData(2147483647u, 2147483647u)]
    [InlineData(4294967294u, 2147483647u)]
    [InlineData(2147483648u, 16807u)]
    public void Kept_seeds_outside_the_usual_range_go_on_as_they_always_did(uint seed, uint next) =>
        Assert.Equal(next, new LinearCongruentialGenerator(1) { Seed = seed }.Generate());

    [Fact]
    public void Impossible_requests_are_refused_and_leave_the_seed_alone()
    {
        var generator = new LinearCongruentialGenerator(5);
        Assert.Equal("Invalid min and max params", Assert.Throws<ArgumentException>(() => generator.GenerateInt(3, 2)).Message);
        Assert.Throws<ArgumentException>(() => generator.GenerateInt(0, int.MaxValue));
        Assert.Equal("Empty array given", Assert.Throws<ArgumentException>(() => generator.ArrayChanceInt([])).Message);
        Assert.Throws<ArgumentException>(() => generator.ArrayChanceInt([0, 0]));
        Assert.Equal(0, generator.ArrayChanceInt([7]));
        Assert.Equal(5u, generator.Seed);
        Assert.Equal(5, generator.GenerateInt(5, 5));
        Assert.NotEqual(5u, generator.Seed);
    }

    [Fact]
    public void Weights_decide_how_often_an_index_comes()
    {
        var generator = new LinearCongruentialGenerator(42);
        var counts = new int[4];
        for (var i = 0; i < 10_000; i++)
            counts[generator.ArrayChanceInt([10, 0, 30, 60])]++;
        Assert.Equal(0, counts[1]);
        Assert.InRange(counts[0], 850, 1150);
        Assert.InRange(counts[3], 5800, 6200);
    }

    [Fact]
    public void Shuffling_keeps_everything_and_repeats_for_a_seed()
    {
        static List<int> Shuffled(int seed)
        {
            var random = new RandomHelper();
            random.Restart(seed);
            var list = Enumerable.Range(0, 50).ToList();
            random.Shuffle(list);
            return list;
        }
        Assert.Equal(Shuffled(3), Shuffled(3));
        Assert.NotEqual(Shuffled(3), Shuffled(4));
        Assert.Equal(Enumerable.Range(0, 50), Shuffled(3).Order());
    }
}
