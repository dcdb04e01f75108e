namespace Cloudlift.Engine.Routines;

/// What a routine waits for before its next step.
public readonly struct Wait
{
    internal enum Kind { Frame, Seconds, RealSeconds, Until, While, EndOfFrame, Steps, Routine }

    internal readonly Kind What;
    internal readonly float Duration;
    internal readonly object? Subject;

    Wait(Kind what, float duration = 0, object? subject = null) => (What, Duration, Subject) = (what, duration, subject);

    public static readonly Wait Frame = new(Kind.Frame);

    /// After this frame was drawn.
    public static readonly Wait EndOfFrame = new(Kind.EndOfFrame);

    /// Game time: stands still while the game does.
    public static Wait Seconds(float seconds) => new(Kind.Seconds, seconds);
    public static Wait RealSeconds(float seconds) => new(Kind.RealSeconds, seconds);

    /// Asked once a frame, from the next frame on.
    public static Wait Until(Func<bool> condition) => new(Kind.Until, subject: condition);
    public static Wait While(Func<bool> condition) => new(Kind.While, subject: condition);

    /// Other steps, as part of this routine.
    public static Wait For(IEnumerator<Wait> steps) => new(Kind.Steps, subject: steps);
    public static Wait For(Routine routine) => new(Kind.Routine, subject: routine);
}
