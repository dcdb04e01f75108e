namespace Cloudlift.ContentBuilder.Sounds;

/// What a piece of music gets last: air, an even level, its loudness, and no peak above the limit.
/// Everything runs in a circle, so a piece that repeats still has no seam.
public static class Mastering
{
    /// Peaks may come out a little higher once the file is packed.
    const float HighestPeak = 0.75f;

    const int Block = 64;

    public static void Finish(Sound sound, float loudness, float air)
    {
        AddAir(sound.Left, air);
        AddAir(sound.Right, air);
        Even(sound);
        // The limiter takes a little of the loudness; the second turn gives it back.
        for (var turn = 0; turn < 3; turn++)
        {
            sound.Scale(MathF.Pow(10, (loudness - Loudness(sound)) / 20));
            Limit(sound);
        }
    }

    /// Lifts what lies between 2000 and 8000 vibrations a second by so many decibels, and thins out the lowest rumble.
    static void AddAir(float[] samples, float decibels)
    {
        var more = MathF.Pow(10, decibels / 20) - 1;
        float low = 0, high = 0, rumble = 0;
        // The first half second only fills the filters: the piece begins as it ended.
        for (var i = -Math.Min(samples.Length, Sound.Rate / 2); i < samples.Length; i++)
        {
            var sample = samples[(i + samples.Length) % samples.Length];
            low += (sample - low) * 0.25f;
            high += (sample - low - high) * 0.6f;
            rumble += (sample - rumble) * 0.0045f;
            if (i >= 0)
                samples[i] = sample + high * more - rumble;
        }
    }

    /// A hand on the fader: half of what a passage is louder or softer than the whole goes away, three decibels at most.
    static void Even(Sound sound)
    {
        const int Step = Sound.Rate / 10, Around = 20;
        var count = Math.Max(1, sound.Length / Step);
        var powers = new double[count];
        var weighted = Weighted(sound);
        for (var i = 0; i < count; i++)
            for (var j = 0; j < Step && i * Step + j < weighted.Length; j++)
                powers[i] += weighted[i * Step + j] / Step;
        var whole = powers.Average() + 1e-12;
        var gains = new float[count];
        for (var i = 0; i < count; i++)
        {
            double near = 0, weights = 0;
            for (var j = -Around; j <= Around; j++)
            {
                var weight = 1 + Math.Cos(Math.PI * j / (Around + 1));
                (near, weights) = (near + weight * powers[((i + j) % count + count) % count], weights + weight);
            }
            gains[i] = (float)Math.Clamp(Math.Pow(near / weights / whole, -0.25), 0.7, 1.41);
        }
        Follow(sound, gains, (float)sound.Length / count);
    }

    /// Looks ahead and turns down gently before a peak comes, for both ears alike.
    static void Limit(Sound sound)
    {
        const int Ahead = 24;
        var count = Math.Max(1, (sound.Length + Block - 1) / Block);
        var needed = new float[count];
        for (var i = 0; i < count; i++)
        {
            var peak = HighestPeak;
            for (var j = i * Block; j < Math.Min(sound.Length, (i + 1) * Block); j++)
                peak = Math.Max(peak, Math.Max(MathF.Abs(sound.Left[j]), MathF.Abs(sound.Right[j])));
            needed[i] = HighestPeak / peak;
        }
        var lowest = Around(needed, Ahead, values => values.Min());
        Follow(sound, Around(lowest, Ahead - 2, values => values.Average()), Block);
    }

    static float[] Around(float[] values, int reach, Func<IEnumerable<float>, float> take) =>
        [.. Enumerable.Range(0, values.Length).Select(i => take(Enumerable.Range(i - reach, 2 * reach + 1).Select(j => values[(j % values.Length + values.Length) % values.Length])))];

    /// Each gain counts in the middle of its step; between them it slides.
    static void Follow(Sound sound, float[] gains, float step)
    {
        for (var i = 0; i < sound.Length; i++)
        {
            var at = (i + 0.5f) / step - 0.5f;
            var before = (int)MathF.Floor(at);
            var part = at - before;
            var gain = gains[(before + gains.Length) % gains.Length] * (1 - part) + gains[(before + 1) % gains.Length] * part;
            sound.Left[i] *= gain;
            sound.Right[i] *= gain;
        }
    }

    /// Loudness as broadcasters measure it (ITU-R BS.1770), in decibels below full scale: pauses don't count.
    public static float Loudness(Sound sound)
    {
        const int Step = Sound.Rate / 10;
        var weighted = Weighted(sound);
        var steps = new double[weighted.Length / Step];
        for (var i = 0; i < steps.Length; i++)
            for (var j = 0; j < Step; j++)
                steps[i] += weighted[i * Step + j] / Step;
        var blocks = Enumerable.Range(0, Math.Max(0, steps.Length - 3)).Select(i => (steps[i] + steps[i + 1] + steps[i + 2] + steps[i + 3]) / 4).Where(power => power > 1.2e-7).ToArray();
        if (blocks.Length == 0)
            return -70;
        var gate = blocks.Average() / 10;
        return (float)(-0.691 + 10 * Math.Log10(blocks.Where(power => power > gate).Average()));
    }

    /// The power of each sample in both ears, low tones counting less and high ones more.
    static double[] Weighted(Sound sound)
    {
        var powers = new double[sound.Length];
        foreach (var samples in (float[][])[sound.Left, sound.Right])
        {
            var shelf = new Filter(1681.97, 0.70718, 3.99984);
            var pass = new Filter(38.1355, 0.50033, null);
            for (var i = 0; i < samples.Length; i++)
            {
                var value = pass.Next(shelf.Next(samples[i]));
                powers[i] += value * value;
            }
        }
        return powers;
    }

    /// Lifts what lies above a pitch, or without a lift lets only that through.
    sealed class Filter
    {
        readonly double b0, b1, b2, a1, a2;
        double first, second;

        public Filter(double pitch, double sharpness, double? lift)
        {
            var k = Math.Tan(Math.PI * pitch / Sound.Rate);
            var sum = 1 + k / sharpness + k * k;
            (a1, a2) = (2 * (k * k - 1) / sum, (1 - k / sharpness + k * k) / sum);
            if (lift is not { } decibels)
            {
                (b0, b1, b2) = (1, -2, 1);
                return;
            }
            var high = Math.Pow(10, decibels / 20);
            var middle = Math.Pow(high, 0.4996667741545416);
            (b0, b1, b2) = ((high + middle * k / sharpness + k * k) / sum, 2 * (k * k - high) / sum, (high - middle * k / sharpness + k * k) / sum);
        }

        public double Next(double sample)
        {
            var value = b0 * sample + first;
            first = b1 * sample - a1 * value + second;
            second = b2 * sample - a2 * value;
            return value;
        }
    }
}
