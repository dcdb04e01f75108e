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

    /// Seconds in which somebody goes or comes before one's eyes, and in which the view may still leave where they stood.
    const float Fade = 0.2f, LongestStay = 1;

    const float Step = 1 / 30f;

    /// Half as wide as a person, and their height.
    const float HalfPerson = 0.4f, Person = 1.25f;

    readonly NpcVisual? npc;
    float begins, fadesIn;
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

    /// Until then they are on their way there; else they stay.
    public bool IsRun { get; private set; }

    /// From: when the scene needs them. Opacity: what the lines say about it. View: what the player sees at any moment; none behind a curtain.
    public void Plan(float from, bool floats, Func<float, Stance> lines, Func<float, float> opacity, Func<float, Rect>? view)
    {
        (begins, Until) = (from, from);
        if (view is null && from == 0)
            return;
        bool IsSeen(Stance stance, float time) => view is null || view(time).Overlaps(new(stance.Foot.X - HalfPerson, stance.Foot.Y + stance.Height, 2 * HalfPerson, Person));
        bool Comes(float time) => opacity(time) > 0 && IsSeen(lines(time), time);
        if (Start is not { } start)
        {
            fadesIn = Comes(from) ? Fade : 0;
            return;
        }
        var first = lines(from);
        if (Vector2.Distance(first.Seen, start.Seen) < 0.05f)
            return;
        for (var seconds = ShortestRun; seconds <= LongestRun; seconds += Step)
            if (opacity(from + seconds) > 0 && CanRun(start, lines(from + seconds), seconds, floats))
            {
                (IsRun, Until) = (true, from + seconds);
                return;
            }
        var (leaves, comes) = (from, from);
        while (leaves < from + LongestStay && IsSeen(start, leaves))
            leaves += Step;
        while (comes < leaves && !Comes(comes))
            comes += Step;
        fadesOut = IsSeen(start, comes);
        Until = fadesOut ? Math.Max(comes, from + Fade) : comes;
        fadesIn = Until > comes || comes == from && Comes(comes) ? Fade : 0;
    }

    static bool CanRun(Stance from, Stance to, float seconds, bool floats) =>
        SceneActor.OnGround(to.Foot - from.Foot).Length() <= Hurry * seconds && (floats || MathF.Abs(to.Height - from.Height) < HalfPerson);

    /// The scene has begun with them, and they aren't there yet.
    public bool IsUnderWay(float time) => Start != null && time >= begins && time < Until;

    /// Where one sees them: on their way, still where they stood, or where the lines have them.
    public Stance At(float time, Stance lines) =>
        !IsUnderWay(time) ? lines : IsRun ? Stance.Mix(Start!.Value, lines, (time - begins) / (Until - begins)) : Start!.Value;

    /// How much of them is to be seen, whatever the lines say about it.
    public float Presence(float time) =>
        time < Until ? fadesOut ? Math.Clamp((Until - time) / Fade, 0, 1) : 1 : fadesIn > 0 ? Math.Clamp((time - Until) / fadesIn, 0, 1) : 1;

    /// The scene's last picture had them there.
    public void Back(Stance last, float heading) => npc?.StepIn(last.Foot, last.Height, heading);
}
