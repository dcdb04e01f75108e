using System.Numerics;
using Cloudlift.Engine.Mathematics;
using Cloudlift.Game.Map.Npcs;

namespace Cloudlift.Game.Map.Timelines;

/// Somebody's way from the map into a scene, and back: the player sees them once, and nobody leaps. Who is needed near by runs there; others
/// change places while nobody looks, or else have gone before they come. It all follows from the lines, so that any moment can be looked at by itself.
sealed class HandOver
{
    /// Units of the ground a second, and seconds at least and at most.
    const float Hurry = 3.6f, ShortestRun = 0.25f, LongestRun = 1.2f;

    /// Who would vanish before one's eyes otherwise runs as fast as they can: in very wide windows one sees people who are far away.
    const float Rush = 6, LongestRush = 1.6f;

    /// Seconds in which somebody goes or comes before one's eyes, when there is no other way.
    const float Fade = 0.2f;

    const float Step = 1 / 30f, Beside = 0.5f;

    /// Nobody runs up to where they have to be higher than that.
    const float HighestStep = 0.4f;

    readonly NpcVisual? npc;
    float begins, setsOut, fadesIn;
    bool fadesOut;

    /// None: only the scene knows them, or they are away.
    public HandOver(NpcVisual? npc)
    {
        this.npc = npc;
        if (npc is not { IsVisible: true })
            return;
        (Start, Pose, Heading) = (new(npc.SeenPosition, npc.SeenHeight), npc.Pose, npc.Heading);
        npc.StepOut();
    }

    /// As the map showed them last.
    public Stance? Start { get; }
    public NpcPose Pose { get; }
    public float Heading { get; }

    /// From then on they are where the lines say.
    public float Until { get; private set; }

    /// From: when the scene needs them; length: when it ends. Opacity: what the lines say about it.
    /// View: what the player sees at any moment.
    public void Plan(float from, float length, bool floats, Func<float, Stance> lines, Func<float, float> opacity, Func<float, Rect> view)
    {
        (begins, setsOut, Until) = (from, float.PositiveInfinity, from);
        if (Start is not { } start)
        {
            fadesIn = Comes(from) ? Fade : 0;
            return;
        }
        if (Vector2.Distance(lines(from).Seen, start.Seen) < 0.05f || !IsSeen(start, from) && !Comes(from) || Runs(from + ShortestRun))
            return;
        if (opacity(from) == 0) // they are to be away
        {
            (Until, fadesOut) = (from + Fade, true);
            return;
        }
        // As the scene begins the view may only be passing by: nobody is missed there before it comes again.
        for (var glimpse = from; IsSeen(start, from) && glimpse < Math.Min(from + LongestRun, length); glimpse += Step)
            if (!Comes(glimpse))
            {
                Until = glimpse;
                break;
            }
        while (Until < length && IsSeen(start, Until) && !Comes(Until))
            Until += Step;
        if (Until >= length)
            Until = float.PositiveInfinity; // nobody has seen them anywhere else: there they go on
        if (Until > length || IsSeen(start, Until) && (Runs(Until, waits: true) || Runs(Until, Rush, LongestRush)))
            return;
        fadesOut = IsSeen(start, Until);
        fadesIn = Comes(Until) && Until < from + Fade ? Fade : 0;
        Until = fadesOut ? Math.Max(Until, from + Fade) : Until;

        // With whoever holds on to them, and what they carry.
        bool IsSeen(Stance stance, float time) =>
            NpcFigure.AreaAt(stance.Seen) is var area && view(time).Overlaps(Rect.Around(area.Centre, area.Size + new Vector2(2 * Beside)));
        bool Comes(float time) => opacity(time) > 0 && IsSeen(lines(time), time);

        // They meet the lines as soon as they can, from this moment on; who waits, where the lines come nearest to them.
        bool Runs(float earliest, float speed = Hurry, float longest = LongestRun, bool waits = false)
        {
            var shortest = float.PositiveInfinity;
            for (var (there, latest) = (earliest, earliest + longest); there < latest; there += Step)
            {
                var (goal, most) = (lines(there), Math.Min(there - from, longest));
                var way = NpcCourse.OnGround(goal.Foot - start.Foot).Length();
                var seconds = Math.Max(ShortestRun, way / speed);
                if (way >= shortest || seconds > most || opacity(there) == 0 || !floats && MathF.Abs(goal.Height - start.Height) > HighestStep)
                    continue;
                (Until, setsOut, shortest) = (there, there - seconds, way);
                if (!waits)
                    break;
            }
            return shortest < float.PositiveInfinity;
        }
    }

    /// The scene has begun with them, and they aren't there yet.
    public bool IsUnderWay(float time) => Start != null && time >= begins && time < Until;

    /// Where one sees them: on their way, still where they stood, or where the lines have them.
    public Stance At(float time, Stance lines) =>
        !IsUnderWay(time) ? lines : Runs(time) ? Stance.Mix(Start!.Value, lines, (time - setsOut) / (Until - setsOut)) : Start!.Value;

    public bool Runs(float time) => time > setsOut && time < Until;

    /// How much of them is to be seen, whatever the lines say about it.
    public float Presence(float time) =>
        time < Until ? fadesOut ? Math.Clamp((Until - time) / Fade, 0, 1) : 1 : fadesIn > 0 ? Math.Clamp((time - Until) / fadesIn, 0, 1) : 1;

    /// One sees them there now.
    public void Follow(Stance stance) => npc?.ActAt(stance.Foot, stance.Height);

    /// The scene's last picture had them there.
    public void Back(Stance last, float heading) => npc?.StepIn(last.Foot, last.Height, heading);
}
