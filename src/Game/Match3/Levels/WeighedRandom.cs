using Cloudlift.Engine.Chance;

namespace Cloudlift.Game.Match3.Levels;

/// Draws a kind by weight, leaving out those that do not suit.
public sealed class WeighedRandom(RandomHelper random)
{
    readonly List<(VisualTags Value, int Weight)> records = [];

    public int Count => records.Count;

    public VisualTags Value(int index) => records[index].Value;

    /// A weight beyond all others counts as one of these, so that their sum stays a number.
    public const int Heaviest = 1_000_000;

    public void Add(VisualTags value, int weight) => records.Add((value, Math.Clamp(weight, 0, Heaviest)));

    public void Shuffle() => random.Shuffle(records);

    /// None when nothing is left to choose from.
    public VisualTags Generate(KindSet unfit)
    {
        var total = 0;
        foreach (var (value, weight) in records)
            if (!unfit.Contains(value))
                total += weight;
        if (total == 0)
            return VisualTags.None;

        var drawn = random.Next(total);
        var sum = 0;
        foreach (var (value, weight) in records)
            if (!unfit.Contains(value) && (sum += weight) >= drawn)
                return value;
        return VisualTags.None;
    }
}
