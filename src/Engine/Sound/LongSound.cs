using Cloudlift.Engine.Diagnostics;

namespace Cloudlift.Engine.Sound;

/// Decoded for one voice while it plays: some seconds, and meanwhile those that follow.
/// <param name="needed">told when there is something to decode</param>
sealed class LongSound(string file, int start, SoundDecoder decode, AutoResetEvent needed) : VoiceSound
{
    const int PieceSeconds = 1;

    struct Piece
    {
        public short[] Samples;
        public int Start, End;

        public readonly bool Has(int position) => position >= Start && position < End;
    }

    /// The next one belongs to the decoder until it is ready, and then to the mixer.
    Piece heard, next;
    volatile bool isOpen, isReady;

    /// None when the file had to be decoded as a whole.
    OggPieces? pieces;
    int length, following;

    public override int? Length => isOpen ? length : null;

    public override ReadOnlySpan<short> From(int position)
    {
        while (!heard.Has(position))
        {
            if (!isReady)
                return default;
            (heard, next) = (next, heard);
            isReady = false;
            needed.Set();
        }
        return heard.Samples.AsSpan((position - heard.Start)..(heard.End - heard.Start));
    }

    public override void DecodeAhead()
    {
        try
        {
            if (!isOpen)
                Open();
            else if (!isReady && pieces is not null)
                DecodeNext(pieces);
        }
        catch (Exception failure)
        {
            Log.Error($"The sound {file} cannot be played: {failure.Message}");
            (pieces, length) = (null, 0);
        }
        isOpen = true;
    }

    void Open()
    {
        pieces = OggPieces.Cut(file, VoiceMixer.Rate, VoiceMixer.Rate * PieceSeconds);
        if (pieces is null)
        {
            decode(file, File.ReadAllBytes(file), samples => next.Samples = samples.ToArray());
            next.End = length = next.Samples.Length;
            isReady = true;
            return;
        }
        length = pieces.Start(pieces.Count) * 2;
        while (pieces.Start(following + 1) * 2 <= start % length)
            following++;
        (heard.Samples, next.Samples) = (new short[pieces.Longest * 2], new short[pieces.Longest * 2]);
        DecodeNext(pieces);
    }

    void DecodeNext(OggPieces pieces)
    {
        (next.Start, next.End) = (pieces.Start(following) * 2, pieces.Start(following + 1) * 2);
        decode(file, pieces[following], samples => samples.CopyTo(next.Samples));
        following = (following + 1) % pieces.Count;
        isReady = true;
    }
}
