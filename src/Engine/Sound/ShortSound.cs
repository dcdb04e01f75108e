using System.Collections.Concurrent;
using Cloudlift.Engine.Diagnostics;

namespace Cloudlift.Engine.Sound;

/// Decoded for all who play it, until nobody has for a while. Of one that was prepared the beginning stays:
/// while that is heard, the rest is decoded.
sealed class ShortSound(string file, SoundDecoder decode) : VoiceSound
{
    /// A tenth of a second.
    const int BlockSize = 8192;

    /// Other sounds' blocks that serve the next one. More would only lie about.
    const int MostSpareBlocks = 64;

    static readonly ConcurrentQueue<short[]> spareBlocks = [];

    readonly Lock decoding = new();
    volatile short[][] blocks = [];
    volatile int length = -1;
    Task? beginning;

    public override int? Length => length < 0 ? null : length;

    public override ReadOnlySpan<short> From(int position)
    {
        var (known, block, at) = (blocks, position / BlockSize, position % BlockSize);
        return block < known.Length ? known[block].AsSpan(at, Math.Min(BlockSize - at, length - position)) : default;
    }

    public Task Prepare() => beginning ??= Task.Run(() => DecodeUpTo(block: 1));

    public override void DecodeAhead() => DecodeUpTo(int.MaxValue);

    /// Not while a voice plays it.
    public void LetGo()
    {
        lock (decoding)
        {
            var kept = beginning is null ? 0 : Math.Min(1, blocks.Length);
            foreach (var block in blocks.AsSpan(kept))
                if (spareBlocks.Count < MostSpareBlocks)
                    spareBlocks.Enqueue(block);
            blocks = blocks[..kept];
        }
    }

    void DecodeUpTo(int block)
    {
        lock (decoding)
            if (length < 0 || blocks.Length < Math.Min(CountOfBlocks(length), block))
                Decode(block);
    }

    void Decode(int mostBlocks)
    {
        try { decode(file, File.ReadAllBytes(file), samples => Take(samples, mostBlocks)); }
        catch (Exception failure)
        {
            Log.Error($"The sound {file} cannot be played: {failure.Message}");
            length = 0;
        }
    }

    void Take(ReadOnlySpan<short> samples, int mostBlocks)
    {
        var all = new short[Math.Min(CountOfBlocks(samples.Length), mostBlocks)][];
        blocks.CopyTo(all, 0);
        for (var i = blocks.Length; i < all.Length; i++)
        {
            all[i] = spareBlocks.TryDequeue(out var spare) ? spare : new short[BlockSize];
            var from = samples[(i * BlockSize)..];
            from[..Math.Min(from.Length, BlockSize)].CopyTo(all[i]);
        }
        (blocks, length) = (all, samples.Length);
    }

    static int CountOfBlocks(int samples) => (samples + BlockSize - 1) / BlockSize;
}
