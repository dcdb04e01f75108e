using System.Text;
using Cloudlift.Engine.Sound;
using Raylib_cs;

namespace Cloudlift.Engine.Desktop;

/// Sounds are decoded by the window's library.
public static unsafe class SoundFile
{
    /// As a <see cref="SoundDecoder"/>.
    public static void Decode(string file, ReadOnlySpan<byte> content, Action<ReadOnlySpan<short>> take)
    {
        Wave wave;
        // On Windows the library itself finds no file whose path has letters of another alphabet.
        fixed (byte* kind = Encoding.ASCII.GetBytes(Path.GetExtension(file) + '\0'), bytes = content)
            wave = Raylib.LoadWaveFromMemory((sbyte*)kind, bytes, content.Length);
        if (wave.Data == null)
            throw new InvalidDataException("it is damaged");
        Raylib.WaveFormat(ref wave, VoiceMixer.Rate, 16, 2);
        try { take(new(wave.Data, (int)wave.SampleCount * 2)); }
        finally { Raylib.UnloadWave(wave); }
    }
}
