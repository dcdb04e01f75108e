namespace Cloudlift.Engine.Chance;

/// The minimal-standard generator: next = seed * 16807 mod (2^31 - 1). The seed is its whole state.
public sealed class LinearCongruentialGenerator : IGenerator
{
    const uint Modulus = int.MaxValue;

    /// Seed 0 takes one from the clock.
    public LinearCongruentialGenerator(uint seed = 0) => Seed = seed != 0 ? seed : ClockSeed();

    public uint Seed { get; set; }

    public uint Generate()
    {
        // On the halves of the seed, in 32 bits that wrap: kept seeds outside the usual range must go on as they always did.
        var high = (Seed >> 16) * 16807;
        var next = (Seed & 0xFFFF) * 16807 + ((high & 0x7FFF) << 16) + (high >> 15);
        return Seed = next > Modulus ? next - Modulus : next;
    }

    public int GenerateInt(int min, int max)
    {
        var count = unchecked(max - min + 1);
        if (count <= 0)
            throw new ArgumentException("Invalid min and max params");
        return min + (int)(Generate() % (uint)count);
    }

    public int ArrayChanceInt(ReadOnlySpan<int> weights)
    {
        if (weights.IsEmpty)
            throw new ArgumentException("Empty array given");
        if (weights.Length == 1)
            return 0;
        var total = 0;
        foreach (var weight in weights)
            total = checked(total + weight);
        var target = GenerateInt(0, total - 1);
        var index = 0;
        for (var sum = weights[0]; sum <= target; sum += weights[index])
            index++;
        return index;
    }

    public int[] ArrayShuffle(int[] array)
    {
        for (var i = 0; i < array.Length - 1; i++)
        {
            var other = GenerateInt(i, array.Length - 1);
            (array[i], array[other]) = (array[other], array[i]);
        }
        return array;
    }

    static uint ClockSeed() => (uint)(DateTime.Now.ToOADate() * 10000.0);
}
