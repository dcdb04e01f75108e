using System.Text;
using Cloudlift.Engine.Sound;
using Raylib_cs;

namespace Cloudlift.Engine.Desktop;

/// Sounds are decoded by the window's library.
public static unsafe class SoundFile
{
    /// As a <see cref="SoundDecoder"/>.
    public static short[] Decode(string file, ReadOnlySpan<byte> content, short[]? into = null)
    {
        Wave wave;
        // On Windows the library itself finds no file whose path has letters of another alphabet.
        fixed (byte* kind = Encoding.ASCII.GetBytes(Path.GetExtension(file) + '\0'), bytes = content)
            wave = Raylib.LoadWaveFromMemory((sbyte*)kind, bytes, content.Length);
        if (wave.Data == null)
            throw new InvalidDataException("it is damaged");
        Raylib.WaveFormat(ref wave, VoiceMixer.Rate, 16, 2);
        var samples = new ReadOnlySpan<short>(wave.Data, (int)wave.SampleCount * 2);
        into ??= new short[samples.Length];
        samples.CopyTo(into);
        Raylib.UnloadWave(wave);
        return into;
    }
}
