namespace Cloudlift.Engine.Animation;

/// What comes after a clip's last moment.
public enum ClipEnd
{
    /// It lets go of everything.
    Stop,

    /// Its last picture stays.
    Hold,

    /// It begins again.
    Loop,
}

/// Plays one clip at a time: how far it is, what comes after its end, how strongly it shows, and its events, each once.
/// The owner is named in the log when an event fails.
public sealed class ClipPlayer
{
    readonly object owner;
    readonly Func<bool> goesOn;
    float blend, shown;
    bool isFresh;
    int begun, firing;

    public ClipPlayer(object owner)
    {
        this.owner = owner;
        goesOn = () => begun == firing;
    }

    public Clip? Clip { get; private set; }
    public ClipEnd Mode { get; private set; }

    /// Since it began, in its own seconds; a loop counts on.
    public float Time { get; private set; }

    /// The moment of the clip that is shown.
    public float Moment => Mode == ClipEnd.Loop && Length > 0 ? Time % Length : Math.Min(Time, Length);

    public float Length => Clip?.Length ?? 0;

    /// Rounds of the clip: 0.5 is half way, 1 the end of the first one.
    public float NormalizedTime => Length > 0 ? Time / Length : 1;

    /// From the old picture to this clip's own, from 0 to 1.
    public float Weight => blend > 0 ? Math.Min(1, shown / blend) : 1;

    /// Without a mode as the clip is made. Blend: seconds in which it takes over from what it finds.
    public void Play(Clip? clip, ClipEnd? mode = null, float from = 0, float blend = 0)
    {
        (Clip, Time, this.blend, shown, isFresh) = (clip, from, blend, 0, from == 0);
        Mode = mode ?? (clip is { Loops: true, Length: > 0 } ? ClipEnd.Loop : ClipEnd.Hold);
        begun++;
        clip?.Begin();
    }

    public void Stop() => Play(null);

    /// Shows this moment, without its events.
    public void Seek(float time)
    {
        (Time, isFresh) = (time, time == 0);
        Clip?.Apply(Moment, Weight);
    }

    /// True when the clip is over; the rest of the step belongs to what follows. False as well when an event has begun another one.
    public bool Advance(float seconds, out float rest, float speed = 1)
    {
        var (from, length, loops) = (Time, Length, Mode == ClipEnd.Loop && Length > 0);
        Time += seconds * speed;
        shown += seconds;
        var isOver = !loops && Time >= length;
        rest = isOver && speed > 0 ? (Time - length) / speed : 0;
        if (isOver)
            Time = length;
        if (Clip is not { } clip)
            return isOver;
        clip.Apply(Moment, Weight);
        if (!Fire(clip, from, length, loops))
            return false;
        if (isOver && Mode == ClipEnd.Stop)
            Stop();
        return isOver;
    }

    bool Fire(Clip clip, float from, float length, bool loops)
    {
        firing = begun;
        var (inclusive, to) = (isFresh, Time);
        isFresh = false;
        if (!loops)
        {
            if (to > from || inclusive)
                clip.FireEvents(from, to, inclusive, owner, goesOn);
            return goesOn();
        }
        var (start, left) = (from % length, to - from);
        while (goesOn())
        {
            var end = Math.Min(start + left, length);
            clip.FireEvents(start, end, inclusive, owner, goesOn);
            left -= end - start;
            if (left <= 0 || end < length)
                break;
            start = 0;
            inclusive = true;
        }
        return goesOn();
    }
}
