using Cloudlift.Engine.Chance;
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Game.Saves;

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

public sealed class StorableGenerator : BaseModel, IGeneratorInternal, ISeedInfo
{
    readonly IntegerValuesStorage intStorage;

    LinearCongruentialGenerator? generator; // from the first draw on
    uint firstSeed;

    public StorableGenerator(Storage storage)
    {
        intStorage = new(storage);
        storage.Undo.TakenBack += () => generator = null;
    }

    public override void Init() => intStorage.Fill(IntegerType.seed);

    public uint Seed => generator?.Seed ?? StoredSeed;

    uint StoredSeed => (uint)(intStorage.number.TryGetValue(IntegerType.seed, out var seed) ? seed : 0);

    public int GenerateInt(int min, int max) => Keep(Generator.GenerateInt(min, max));
    public int ArrayChanceInt(int[] weights) => Keep(Generator.ArrayChanceInt(weights));
    public int[] ArrayShuffle(int[] values) => Keep(Generator.ArrayShuffle(values));

    LinearCongruentialGenerator Generator => generator ??= new(firstSeed = StoredSeed);

    T Keep<T>(T drawn)
    {
        Log.Info($"Seed change was {firstSeed} new {Seed} ");
        intStorage.number[IntegerType.seed] = Seed;
        return drawn;
    }
}
