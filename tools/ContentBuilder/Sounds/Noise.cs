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
            Filter first = default, second = default;
            foreach (var (i, pitch, level) in Shape(burst, samples.Length))
            {
                var frequency = MathF.Tan(MathF.PI * Math.Min(pitch, 14000) / Sound.Rate);
                var noise = (float)chance.NextDouble() * 2 - 1;
                samples[i] += second.Band(first.Band(noise, frequency, burst.Wide), frequency, burst.Wide) * burst.Wide * burst.Wide * level * 2.5f;
            }
        }
    }

    /// Lets a band around a pitch through. It keeps its shape up to the highest pitches.
    struct Filter
    {
        float band, low;

        public float Band(float sample, float frequency, float wide)
        {
            var passed = (band + frequency * (sample - low)) / (1 + frequency * (frequency + wide));
            var below = low + frequency * passed;
            (band, low) = (2 * passed - band, 2 * below - low);
            return passed;
        }
    }

    /// Many small ones in place of one: paper, gravel, cracking ice, a handful of coins.
    public static IEnumerable<Burst> Scatter(Burst burst, int seed)
    {
        var chance = new Random(seed);
        for (var i = 0; i < burst.Grains; i++)
        {
            var higher = MathF.Pow(2, chance.NextSingle() - 0.5f);
            yield return burst with
            {
                At = burst.At + burst.Over * (i + chance.NextSingle()) / burst.Grains,
                From = burst.From * higher, To = burst.To * higher, Level = burst.Level * (0.3f + 0.7f * chance.NextSingle()),
            };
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
            var rising = burst.Attack * Sound.Rate + 1;
            var rise = Math.Min(1, i / rising);
            // It dies away from its height on: a slow wave is as high as a short knock.
            var over = Math.Max(0, (i - rising) / (length - rising));
            var fall = burst.Steady ? 1 : (1 - over) * MathF.Exp(-3.5f * over);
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
    float Length, float From, float? To = null, float At = 0, float Level = 1, float Attack = 0.003f, float Wide = 1, float Shake = 0, bool Steady = false,
    int Grains = 0, float Over = 0);
