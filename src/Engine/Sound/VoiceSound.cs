namespace Cloudlift.Engine.Sound;

/// What a voice plays: samples for left and right in turn.
abstract class VoiceSound
{
    /// Null until it is known; 0 when it cannot be played.
    public abstract int? Length { get; }

    /// What is there from this sample on: nothing when it is still being decoded.
    public abstract ReadOnlySpan<short> From(int position);
}

/// Decoded once, for all who play it.
sealed class ShortSound(Task<short[]> samples) : VoiceSound
{
    public Task Decoded => samples;
    public override int? Length => samples.IsCompleted ? samples.Result.Length : null;
    public override ReadOnlySpan<short> From(int position) => samples.Result.AsSpan(position);
}
