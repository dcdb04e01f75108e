namespace Cloudlift.Game.Model;

public interface ISeedInfo
{
    uint Seed { get; }
}

/// Chance whose course is saved: it goes on after a restart where it was, and the server can follow it.
/// Every draw moves it, so never draw for a preview.
public interface IGeneratorInternal
{
    /// Both ends included.
    int GenerateInt(int min, int max);

    /// An index, drawn by weight.
    int ArrayChanceInt(int[] weights);

    /// Mixes the array itself.
    int[] ArrayShuffle(int[] values);
}
