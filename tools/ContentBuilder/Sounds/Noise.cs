namespace Cloudlift.ContentBuilder.Sounds;

/// Sounds that no instrument has: rushes of filtered noise and sliding tones.
public static class Noise
{
    /// A gust: noise around a pitch that slides from one to another.
    /// "wide" is 0.3 for a whistle and 2 for a hiss.
    public static void Gust(Sound sound, Burst burst, int seed)
    {
        var chance = new Random(seed);
        // Both ears hear noise of their own: that makes it wide.
        foreach (var samples in (float[][])[sound.Left, sound.Right])
        {
            float low = 0, band = 0, low2 = 0, band2 = 0;
            foreach (var (i, pitch, level) in Shape(burst, samples.Length))
            {
                var frequency = 2 * MathF.Sin(MathF.PI * Math.Min(pitch, 9000) / Sound.Rate);
                low += frequency * band;
                band += frequency * ((float)chance.NextDouble() * 2 - 1 - low - burst.Wide * band);
                low2 += frequency * band2;
                band2 += frequency * (band - low2 - burst.Wide * band2);
                samples[i] += band2 * burst.Wide * burst.Wide * level * 2.5f;
            }
        }
    }

    /// A tone that slides; "wide" adds overtones (0 is a pure whistle).
    public static void Tone(Sound sound, Burst burst)
    {
        var turn = 0f;
        foreach (var (i, pitch, level) in Shape(burst, sound.Length))
        {
            turn += pitch * (1 + burst.Shake * 0.03f * MathF.Sin(i * 2 * MathF.PI * 6 / Sound.Rate)) / Sound.Rate;
            var angle = turn * 2 * MathF.PI;
            var value = level * 0.5f * (MathF.Sin(angle) + burst.Wide * (MathF.Sin(2 * angle) / 2 + MathF.Sin(3 * angle) / 3));
            sound.Left[i] += value;
            sound.Right[i] += value;
        }
    }

    /// Rises within "attack" and dies away until "length"; "steady" keeps its level instead.
    static IEnumerable<(int Sample, float Pitch, float Level)> Shape(Burst burst, int room)
    {
        var first = (int)(burst.At * Sound.Rate);
        var length = (int)(burst.Length * Sound.Rate);
        for (var i = 0; i < length && first + i < room; i++)
        {
            var part = (float)i / length;
            var rise = Math.Min(1, i / (burst.Attack * Sound.Rate + 1));
            var fall = burst.Steady ? 1 : (1 - part) * MathF.Exp(-3.5f * part);
            yield return (first + i, burst.From * MathF.Pow((burst.To ?? burst.From) / burst.From, part), rise * fall * burst.Level);
        }
    }

    /// The echo of a small room.
    public static void Room(Sound sound, float amount)
    {
        if (amount <= 0)
            return;
        Echo(sound.Left, amount, 0);
        Echo(sound.Right, amount, 23);
    }

    static void Echo(float[] samples, float amount, int shift)
    {
        var wet = new float[samples.Length];
        foreach (var delay in (int[])[1557, 1617, 1491, 1422, 1277, 1356])
        {
            var line = new float[delay + shift];
            var damped = 0f;
            for (var i = 0; i < samples.Length; i++)
            {
                var back = line[i % line.Length];
                damped += (back - damped) * 0.65f;
                line[i % line.Length] = samples[i] + damped * 0.8f;
                wet[i] += back / 6;
            }
        }
        foreach (var delay in (int[])[556, 341, 225])
        {
            var line = new float[delay + shift];
            for (var i = 0; i < samples.Length; i++)
            {
                var back = line[i % line.Length];
                line[i % line.Length] = wet[i] + back * 0.5f;
                wet[i] = back - wet[i] * 0.5f;
            }
        }
        for (var i = 0; i < samples.Length; i++)
            samples[i] += wet[i] * amount;
    }
}

/// Times in seconds, pitches in vibrations a second.
public sealed record Burst(
    float Length, float From, float? To = null, float At = 0, float Level = 1, float Attack = 0.003f, float Wide = 1, float Shake = 0, bool Steady = false);
