using Cloudlift.Engine.Diagnostics;

namespace Cloudlift.Engine.Sound;

/// Decoded for all who play it, until nobody has for a while. The beginning stays: while that is heard, the rest is decoded.
/// <param name="spareBlocks">of those that were let go, for the next ones: only for the thread that decodes</param>
sealed class ShortSound(string file, SoundDecoder decode, Stack<short[]> spareBlocks) : VoiceSound
{
    /// A tenth of a second.
    const int BlockSize = 8192;

    /// More would only lie about.
    const int MostSpareBlocks = 64;

    volatile short[][] blocks = [];
    volatile int length = -1;

    public override int? Length => length < 0 ? null : length;

    public override ReadOnlySpan<short> From(int position)
    {
        var (known, block, at) = (blocks, position / BlockSize, position % BlockSize);
        return block < known.Length ? known[block].AsSpan(at, Math.Clamp(length - position, 0, BlockSize - at)) : default;
    }

    public void Prepare() => DecodeUpTo(block: 1);

    public override void DecodeAhead() => DecodeUpTo(int.MaxValue);

    /// Not while a voice plays it.
    public void LetGo()
    {
        if (blocks is not [var beginning, .. var rest])
            return;
        foreach (var block in rest)
            if (spareBlocks.Count < MostSpareBlocks)
                spareBlocks.Push(block);
        blocks = [beginning];
    }

    void DecodeUpTo(int block)
    {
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
            all[i] = spareBlocks.TryPop(out var spare) ? spare : new short[BlockSize];
            var from = samples[(i * BlockSize)..];
            from[..Math.Min(from.Length, BlockSize)].CopyTo(all[i]);
        }
        (blocks, length) = (all, samples.Length);
    }

    static int CountOfBlocks(int samples) => (samples + BlockSize - 1) / BlockSize;
}
