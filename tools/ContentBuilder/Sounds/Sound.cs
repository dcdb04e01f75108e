/*
 * Holds two channels of float samples, where 1 is full scale, and does the cutting, mixing,
 * levelling and reading and writing of WAV files that the builders need. Most methods change the
 * sound in place, some by putting new arrays in Left and Right; Part gives a new sound instead.
 * Times come in seconds and are turned into samples with Rate, rounding down. Cutting and closing
 * a loop come before SetLoudness in SoundBuilder, because they change what is measured.
 */
namespace Cloudlift.ContentBuilder.Sounds;

/// A piece of stereo sound in memory.
public sealed class Sound(int length)
{
    public const int Rate = 44100;

    /// <summary>
    /// Both channels must stay equally long, since Length asks only the left one. Trim, Rest and
    /// CloseLoop replace the arrays, so don't hold on to one across these calls.
    /// </summary>
    public float[] Left { get; private set; } = new float[length];
    public float[] Right { get; private set; } = new float[length];
    public int Length => Left.Length;

    /// <summary>
    /// The argument's type decides: a float is seconds, an int is samples.
    /// </summary>
    public Sound(float seconds) : this((int)(seconds * Rate)) { }

    /// <summary>
    /// What lies outside the sound is left out, so the part can be shorter than asked. Array ranges
    /// copy, so changing the part leaves this sound alone.
    /// </summary>
    public Sound Part(float start, float seconds)
    {
        var from = Math.Clamp((int)(start * Rate), 0, Length);
        var to = Math.Clamp(from + (int)(seconds * Rate), from, Length);
        return new Sound(0) { Left = Left[from..to], Right = Right[from..to] };
    }

    public void Add(Sound other, float at = 0)
    {
        // This sound does not grow: what reaches past its end is dropped. The start must not be
        // negative.
        var start = (int)(at * Rate);
        for (var i = 0; i < other.Length && start + i < Length; i++)
        {
            Left[start + i] += other.Left[i];
            Right[start + i] += other.Right[i];
        }
    }

    public void Scale(float by)
    {
        for (var i = 0; i < Length; i++)
        {
            Left[i] *= by;
            Right[i] *= by;
        }
    }

    /// Takes the silence off both ends; the last quarter of a second fades out.
    public void Trim()
    {
        // About 52 decibels below full scale.
        const float Silent = 0.0025f;
        bool Heard(int i) => MathF.Abs(Left[i]) > Silent || MathF.Abs(Right[i]) > Silent;
        var first = 0;
        while (first < Length && !Heard(first))
            first++;
        var last = Length - 1;
        while (last > first && !Heard(last))
            last--;
        // Keeps a millisecond (44 samples) before the first heard sample, so that the attack is
        // not cut into. In a wholly silent sound, first is Length here and only those few samples
        // remain.
        first = Math.Max(0, first - Rate / 1000);
        Left = Left[first..(last + 1)];
        Right = Right[first..(last + 1)];
        // At most a third of a short sound is faded.
        Fade(Math.Min(Length / 3, Rate / 4));
    }

    /// Adds silence.
    public void Rest(float seconds)
    {
        var silence = new float[(int)(seconds * Rate)];
        (Left, Right) = ([.. Left, .. silence], [.. Right, .. silence]);
    }

    void Fade(int samples)
    {
        // Goes backwards from the last sample, which becomes 0. With no samples the loop is
        // skipped, and so is the division.
        for (var i = 0; i < samples; i++)
        {
            Left[Length - 1 - i] *= (float)i / samples;
            Right[Length - 1 - i] *= (float)i / samples;
        }
    }

    /// Lets the end run into the beginning, so that the sound can be repeated without a seam.
    public void CloseLoop(float overlapSeconds, bool isSameTwice = false)
    {
        // The sound gets shorter by the overlap and must be at least that long: 2 s with an
        // overlap of 0.5 s leaves 1.5 s. The first sample becomes the one that followed the new
        // last sample, so the repeat runs on smoothly.
        var overlap = (int)(overlapSeconds * Rate);
        var length = Length - overlap;
        for (var i = 0; i < overlap; i++)
        {
            // Two different noises need equal power, or there is a dip.
            var part = (float)i / overlap;
            // Halfway, equal sounds get 0.5 each, which adds up to 1; different ones get 0.71
            // each, whose squares add up to 1.
            var (into, outOf) = isSameTwice ? (part, 1 - part) : (MathF.Sin(MathF.PI / 2 * part), MathF.Cos(MathF.PI / 2 * part));
            Left[i] = Left[i] * into + Left[length + i] * outOf;
            Right[i] = Right[i] * into + Right[length + i] * outOf;
        }
        Left = Left[..length];
        Right = Right[..length];
    }

    /// Decibels of the loudest fifth of a second, or of a longer time; low tones count less, as the ear has it.
    public float Loudness(float seconds = 0.2f)
    {
        const int Step = Rate / 20;
        // Power is gathered in blocks of a twentieth of a second; 0.2 s makes a window of 4
        // blocks.
        var steps = (int)MathF.Round(seconds * 20);
        var powers = new float[Length / Step + 1];
        float lowLeft = 0, lowRight = 0;
        for (var i = 0; i < Length; i++)
        {
            // A running average that follows tones below roughly 200 Hz; four fifths of it are
            // taken away before measuring.
            lowLeft += (Left[i] - lowLeft) * 0.03f;
            lowRight += (Right[i] - lowRight) * 0.03f;
            var (left, right) = (Left[i] - 0.8f * lowLeft, Right[i] - 0.8f * lowRight);
            powers[i / Step] += (left * left + right * right) / (2 * Step);
        }
        var loudest = 0f;
        for (var i = 0; i < powers.Length; i++)
        {
            var sum = 0f;
            // Divides by the full window even where fewer blocks are left, so a sound shorter than
            // the window counts as quieter.
            for (var j = i; j < Math.Min(powers.Length, i + steps); j++)
                sum += powers[j] / steps;
            loudest = Math.Max(loudest, sum);
        }
        // The tiny addend gives silence -90 decibels instead of minus infinity.
        return 10 * MathF.Log10(loudest + 1e-9f);
    }

    /// Brings the sound to a loudness; short peaks above full scale are rounded off.
    public void SetLoudness(float decibels, float seconds = 0.2f)
    {
        // From -23 to -17 decibels is 6 up, a factor of about 2. Rounding follows, so loud peaks
        // can leave the result slightly below the goal.
        Scale(MathF.Pow(10, (decibels - Loudness(seconds)) / 20));
        for (var i = 0; i < Length; i++)
        {
            Left[i] = Round(Left[i]);
            Right[i] = Round(Right[i]);
        }
    }

    static float Round(float value)
    {
        // Up to 0.7 nothing changes; above, the curve goes on with the same slope and bends
        // towards 0.97. A value of 1 becomes about 0.92.
        const float Straight = 0.7f;
        var size = MathF.Abs(value);
        return size <= Straight ? value : MathF.Sign(value) * (Straight + (0.97f - Straight) * MathF.Tanh((size - Straight) / (0.97f - Straight)));
    }

    public static Sound Read(string file)
    {
        using var reader = new BinaryReader(File.OpenRead(file));
        // Skips the RIFF header, then walks from chunk to chunk until "data". The format chunk is
        // passed over unread; a file without data ends in an EndOfStreamException.
        reader.BaseStream.Position = 12;
        while (true)
        {
            var name = new string(reader.ReadChars(4));
            var size = reader.ReadInt32();
            // As an unsigned number, an open size of -1 is larger than any rest of the file, so
            // the rest counts. Each pair of samples takes 4 bytes.
            if (name == "data")
            {
                // A file written in one go leaves the size open.
                var sound = new Sound((int)(Math.Min((uint)size, reader.BaseStream.Length - reader.BaseStream.Position) / 4));
                for (var i = 0; i < sound.Length; i++)
                {
                    sound.Left[i] = reader.ReadInt16() / 32768f;
                    sound.Right[i] = reader.ReadInt16() / 32768f;
                }
                return sound;
            }
            reader.BaseStream.Position += size;
        }
    }

    public void Save(string file)
    {
        using var writer = new BinaryWriter(File.Create(file));
        writer.Write("RIFF"u8);
        // Counts everything after these first 8 bytes: 36 of header and 4 for each pair of
        // samples.
        writer.Write(36 + Length * 4);
        writer.Write("WAVEfmt "u8);
        writer.Write(16);
        writer.Write((short)1);
        writer.Write((short)2);
        writer.Write(Rate);
        writer.Write(Rate * 4);
        writer.Write((short)4);
        writer.Write((short)16);
        writer.Write("data"u8);
        writer.Write(Length * 4);
        for (var i = 0; i < Length; i++)
        {
            // Without the clamp, values beyond full scale would not fit a short and could flip
            // their sign.
            writer.Write((short)(Math.Clamp(Left[i], -1, 1) * 32767));
            writer.Write((short)(Math.Clamp(Right[i], -1, 1) * 32767));
        }
    }
}
