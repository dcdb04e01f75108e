namespace Cloudlift.Engine.Sound;

/// What a voice plays: samples for left and right in turn.
abstract class VoiceSound
{
    /// Null until it is known; 0 when it cannot be played.
    public abstract int? Length { get; }

    /// What is there from this sample on: nothing when it is still being decoded.
    public abstract ReadOnlySpan<short> From(int position);

    /// Decodes what is heard next. On a thread that has time.
    public abstract void DecodeAhead();
}
