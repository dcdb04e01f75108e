using Cloudlift.Engine.Chance;

namespace Cloudlift.Game.Match3.Levels;

/// Draws a kind by weight, leaving out those that do not suit.
public sealed class WeighedRandom(RandomHelper random)
{
    readonly List<(VisualTags Value, int Weight)> records = [];

    public int Count => records.Count;

    public VisualTags Value(int index) => records[index].Value;

    public void Add(VisualTags value, int weight) => records.Add((value, weight));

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
