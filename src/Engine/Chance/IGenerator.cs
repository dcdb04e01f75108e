namespace Cloudlift.Engine.Chance;

/// Random numbers that repeat for the same seed, so a kept seed continues a sequence after a restart.
public interface IGenerator
{
    uint Seed { get; set; }

    /// From min to max, both included.
    int GenerateInt(int min, int max);

    /// An index, drawn in proportion to the weights.
    int ArrayChanceInt(ReadOnlySpan<int> weights);

    /// Mixes the array in place and returns it.
    int[] ArrayShuffle(int[] array);
}
