using Cloudlift.Game.Map.Field;

namespace Cloudlift.Game.Map.Puzzles;

/// Plays a puzzle by its file alone, and finds the shortest way to its end.
public sealed class PuzzleSolver(PuzzlePlace puzzle)
{
    /// More than any puzzle that a person would like.
    const int Most = 300_000;

    /// The state of each part before the first touch.
    public int[] Begin => [.. puzzle.Parts.Select(part => part.First)];

    /// The parts to touch, by their place in the list; none when nothing helps. From the beginning, or from these states.
    public int[]? Solve(int[]? from = null)
    {
        var begin = from ?? Begin;
        var (before, waiting) = (new Dictionary<string, (string From, int Touch)> { [Key(begin)] = ("", -1) }, new Queue<int[]>([begin]));
        while (waiting.TryDequeue(out var now) && before.Count < Most)
        {
            if (IsSolved(now))
                return [.. Way(Key(now)).Reverse()];
            for (var i = 0; i < now.Length; i++)
                if (Touch(now, i) is { } next && before.TryAdd(Key(next), (Key(now), i)))
                    waiting.Enqueue(next);
        }
        return null;

        IEnumerable<int> Way(string key)
        {
            for (; before[key] is { Touch: >= 0 } step; key = step.From)
                yield return step.Touch;
        }
    }

    public int[] After(IEnumerable<int> touches) => touches.Aggregate(Begin, (now, touch) => Touch(now, touch) ?? now);

    static string Key(int[] states) => string.Join(' ', states);

    int Right(int part) => puzzle.Parts[part].Right ?? puzzle.Right;
    bool IsRight(int[] now, int part) => now[part] == Right(part);

    /// What somebody changes others with has no state of its own.
    bool Counts(int part) => puzzle.Kind switch
    {
        PuzzleKind.Torches => puzzle.Parts[part].Changes.Length == 0,
        PuzzleKind.Fire => puzzle.Parts[part].IsFinal,
        _ => true,
    };

    public bool IsSolved(int[] now) => Enumerable.Range(0, now.Length).All(part => !Counts(part) || IsRight(now, part));

    /// None when nothing comes of it.
    int[]? Touch(int[] now, int part)
    {
        var next = now.ToArray();
        switch (puzzle.Kind)
        {
            case PuzzleKind.Torches:
                foreach (var number in puzzle.Parts[part].Changes)
                    if (number <= next.Length)
                        Advance(next, number - 1);
                break;
            case PuzzleKind.Fire when part > 0 && !IsRight(now, part - 1) || IsRight(now, part):
                return null;
            case PuzzleKind.States when IsRight(now, part):
                return null;
            default:
                Advance(next, part);
                break;
        }
        return puzzle.Kind == PuzzleKind.States && !IsInTurn(next) ? null : next;
    }

    void Advance(int[] states, int part)
    {
        var count = puzzle.Parts[part].Turns is { Length: > 0 } turns ? turns.Length : puzzle.Looks.Length;
        states[part] = (states[part] + 1) % Math.Max(1, count);
    }

    /// What is right stands together, from the first one on.
    bool IsInTurn(int[] now) => Enumerable.Range(0, now.Length).SkipWhile(part => IsRight(now, part)).All(part => !IsRight(now, part));
}
