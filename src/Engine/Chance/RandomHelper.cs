namespace Cloudlift.Engine.Chance;

/// A running game's own chance, for all that need not be repeated later. `stage.Random` holds it; a test gives it a seed.
public sealed class RandomHelper
{
    Random random = new();

    /// From now on the same things happen as in every game with this seed.
    public void Restart(int seed) => random = new Random(seed);

    /// From 0 up to, but not including, the limit.
    public int Next(int limit) => random.Next(limit);

    /// From 0 up to, but not including, 1.
    public float NextFloat() => random.NextSingle();

    /// A seed for a generator of one's own; never 0.
    public uint NewSeed() => (uint)random.Next(1, int.MaxValue);

    public void Shuffle<T>(IList<T> list)
    {
        for (var left = list.Count; left > 1;)
        {
            var other = random.Next(left--);
            (list[other], list[left]) = (list[left], list[other]);
        }
    }
}
