using System.Buffers.Binary;
using Cloudlift.Engine.Diagnostics;

namespace Cloudlift.Engine.Sound;

/// A sound file. Its length is known at once, without a sound device; it is decoded when first played,
/// or earlier with <see cref="ISoundDevice.Prepare"/>.
public sealed class AudioClip
{
    AudioClip(string name, string? file, float length) => (Name, File, Length) = (name, file, length);

    /// Of an Ogg Vorbis or WAV file. When it cannot be read the log tells why, and the clip is silence of no length.
    public static AudioClip FromFile(string path)
    {
        var name = Path.GetFileNameWithoutExtension(path);
        try
        {
            using var stream = System.IO.File.OpenRead(path);
            return new AudioClip(name, path, ReadLength(stream));
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException or InvalidDataException)
        {
            Log.Error($"The sound {path} cannot be loaded: {failure.Message}");
            return Silence(name, 0);
        }
    }

    /// Nothing to hear for some seconds.
    public static AudioClip Silence(string name, float seconds) => new(name, null, seconds);

    public string Name { get; }

    /// In seconds.
    public float Length { get; }

    public override string ToString() => Name;

    internal string? File { get; }

    static float ReadLength(FileStream stream)
    {
        var head = new byte[64];
        if (stream.ReadAtLeast(head, head.Length, throwOnEndOfStream: false) == head.Length)
        {
            if (head.AsSpan().StartsWith("OggS"u8) && head.AsSpan(29, 6).SequenceEqual("vorbis"u8))
                return LastOggSample(stream) / (float)BinaryPrimitives.ReadInt32LittleEndian(head.AsSpan(40));
            if (head.AsSpan().StartsWith("RIFF"u8) && head.AsSpan(8, 8).SequenceEqual("WAVEfmt "u8))
                return WavDataSize(stream) / (float)BinaryPrimitives.ReadInt32LittleEndian(head.AsSpan(28));
        }
        throw new InvalidDataException("it is neither Ogg Vorbis nor WAV");
    }

    /// Each page tells how many samples there are up to its end.
    static long LastOggSample(FileStream stream)
    {
        var tail = new byte[Math.Min(stream.Length, 1 << 16)];
        stream.Seek(-tail.Length, SeekOrigin.End);
        stream.ReadExactly(tail);
        var page = tail.AsSpan().LastIndexOf("OggS"u8);
        return page >= 0 && page + 14 <= tail.Length
            ? BinaryPrimitives.ReadInt64LittleEndian(tail.AsSpan(page + 6))
            : throw new InvalidDataException("its end is missing");
    }

    static long WavDataSize(FileStream stream)
    {
        Span<byte> chunk = stackalloc byte[8];
        for (stream.Position = 12; stream.ReadAtLeast(chunk, 8, throwOnEndOfStream: false) == 8;)
        {
            var size = BinaryPrimitives.ReadUInt32LittleEndian(chunk[4..]);
            if (chunk.StartsWith("data"u8))
                return Math.Min(size, stream.Length - stream.Position);
            stream.Position += size + size % 2;
        }
        throw new InvalidDataException("it holds no sound");
    }
}
