using System.Numerics;
using Cloudlift.Engine.Animation;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Map.Field;
using Cloudlift.Game.Map.Npcs;

namespace Cloudlift.Game.Map.Timelines;

/// Somebody in a scene. A copy acts, and whoever it is on the map is hidden meanwhile; at the end they stand where it stood.
sealed class SceneActor : SceneBody
{
    /// Who is near enough walks to where the scene has them begin; others are there at once.
    const float Hurry = 3.2f, SlowestMark = 0.25f, LongestMark = 1.1f;

    /// Where those stood one still sees them until the view has gone there with them.
    const float Fade = 0.35f, LongestTrace = 1;

    /// The ground is seen from above: a step away from the eye is shorter on the screen.
    const float Slant = 0.628f;

    /// Of poses with two halves; who strikes with a tool takes longer.
    const float ChangeOfSides = 6, UsualPace = 0.24f, WorkingPace = 0.17f;

    readonly record struct Acting(NpcPose Pose, int First, bool EndsWithTheWay);
    readonly record struct View(float Heading, SceneBody? At, Vector2? Place);

    readonly NpcFigure figure;
    readonly SceneObject whole;
    readonly NpcVisual? npc;
    readonly NpcHub hub;
    readonly IExplorationSoundDispatcher? sounds;
    readonly SceneSteps<Acting> acts = new(new(NpcPose.Stand, 0, false));
    readonly SceneSteps<float> paces = new(float.NaN);
    readonly SceneSteps<View> views = new(new(float.NaN, null, null));
    readonly string person;
    Vector2? before;
    float side = 1, heardAt, shownAt, trace;
    int heardBeat;

    public SceneActor(string name, string person, NpcHub hub, IExplorationSoundDispatcher? sounds, SceneObject stage) : base(name)
    {
        (this.person, this.hub, this.sounds) = (person, hub, sounds);
        npc = hub.Find(name);
        figure = new(person);
        whole = new($"Actor {name}", figure, Pivot);
        stage.Add(whole);
        Pivot.Position = new(0, 1.12f, 0);
        figure.PrepareToAct();
        if (npc is not { IsVisible: true })
            return;
        Start = new(npc.WorldPosition);
        figure.Heading = npc.Heading;
        npc.StepOut();
    }

    /// Light that they carry through the dark, and the like.
    public SceneObject Object => whole;
    public bool LooksRight => figure.LooksRight;

    bool Floats => person == "wisp";

    public override void Add(SceneLine line, Func<SceneSpot, SceneBody?> find)
    {
        if (Start is { } start && Steps.Count == 0 && line is { At: 0, For: 0, To.Cells: [.., var mark] } && !Floats)
        {
            var way = OnGround(ExplorationTilePosition.CellCenterToWorld(mark) + (line.Shift ?? default) - start.Foot).Length();
            if (way > 0.05f && way / Hurry < LongestMark) // and begin there what they are to do
            {
                var seconds = Math.Max(SlowestMark, way / Hurry);
                Add(new SceneLine { Who = line.Who, To = line.To, Shift = line.Shift, For = seconds, Ease = Ease.Out }, find);
                line = line with { At = seconds, To = null, Shift = null };
            }
            else if (way > 0.05f)
                FadeIn();
        }
        else if (Steps.Count == 0 && line is { At: 0, For: 0, Opacity: null } && (line.To ?? line.With) != null)
            FadeIn();
        base.Add(line, find);
        var isGoing = line.For > 0 && (line.To ?? line.With) != null;
        if (line.Does is { } does)
        {
            var isSecond = does.EndsWith('2');
            if (NpcPictures.TryParse(isSecond ? does[..^1] : does, out var pose))
                acts.Add(line.At, new(pose, isSecond ? 1 : 0, isGoing && pose is NpcPose.Tiptoe));
        }
        else if (IsOnFoot(line))
            acts.Add(line.At, new(NpcPose.Stand, 0, false));
        if (line.Pace is { } pace)
            paces.Add(line.At, pace);
        else if (line.Does != null && !paces.IsEmpty)
            paces.Add(line.At, float.NaN);
        if (line.Looks is { } looks)
            views.Add(line.At, looks switch
            {
                { Name: "left" } => new(225, null, null),
                { Name: "right" } => new(315, null, null),
                { Cells: [var cell, ..] } => new(0, null, ExplorationTilePosition.CellCenterToWorld(cell)),
                _ => new(0, find(looks), null),
            });
    }

    /// Nobody pops up before one's eyes, or is gone all of a sudden.
    void FadeIn()
    {
        Opacity.First = 0;
        Opacity.Add(0, Fade, Ease.Linear, 1);
        if (Start != null)
            npc!.Trace = trace = 1;
    }

    void FadeAway(float time)
    {
        var (view, there) = (Camera.Main(whole.Stage!)!.WorldRect, Start!.Value.Foot);
        if (!view.Contains(there))
            trace = 0;
        else if (time > LongestTrace || view.Contains(At(time).Foot))
            trace -= Math.Max(0, time - shownAt) / Fade;
        npc!.Trace = trace = Math.Max(0, trace);
    }

    /// Who has somewhere to go walks, unless the line says what they do instead.
    protected override bool IsOnFoot(SceneLine line) => !Floats && line is { For: > 0, Does: null or "tiptoe" or "sleepwalk" or "walk", Hop: null } && (line.To ?? line.With) != null;

    /// The small cloud holds on to a sleeve, on the side where one sees it.
    protected override Vector2 HandOn(SceneBody carrier, float time) => new Vector2(0.36f * (carrier is SceneActor actor ? actor.side : 1), -0.03f);

    // ---- One moment

    public override void Apply(float time, float weight)
    {
        var isThere = IsThere(time);
        if (whole.Active != isThere)
            whole.Active = isThere;
        if (!isThere)
            return;
        if (trace > 0)
            FadeAway(time);
        var stance = At(time);
        Place(whole, stance);
        var way = stance.Foot - (before ?? stance.Foot);
        before = stance.Foot;
        var isOnFoot = GoesOnFoot(time, out var since);
        figure.Walk(OnGround(way).Length());
        var (at, act) = acts.At(time);
        var (lookedAt, view) = views.At(time);
        if (isOnFoot && (lookedAt < since || views.IsEmpty))
        {
            if (way.LengthSquared() > 1e-8f)
                figure.Heading = Direction(way);
        }
        else if (!float.IsNaN(view.Heading) && (lookedAt >= since || since < 0))
            figure.Heading = view.At?.At(time).Foot is { } other && other != stance.Foot ? Direction(other - stance.Foot) : view.Place is { } place ? Direction(place - stance.Foot) : view.Heading;
        // Whoever holds on changes sides softly.
        side = Math.Clamp(side + (figure.LooksRight ? -1 : 1) * ChangeOfSides * Math.Max(0, time - shownAt), -1, 1);
        shownAt = time;

        var pace = paces.At(time).Value;
        if (float.IsNaN(pace))
            pace = act.Pose switch { NpcPose.Stand => 0, NpcPose.Work => WorkingPace, NpcPose.Chew => 0.35f, _ => UsualPace };
        var isStill = act.First > 0 || act.Pose is NpcPose.Tiptoe or NpcPose.Sleepwalk or NpcPose.Slide && way == default;
        var pose = act.EndsWithTheWay && !isOnFoot ? NpcPose.Stand : act.Pose;
        figure.Act(pose, act.First, time - at, isStill ? 0 : pace, pose == NpcPose.Work && pace > 0 && !Floats ? 0.05f : 0);
        figure.Height = stance.Height;
        figure.Opacity = Opacity.At(time);
        figure.SortingOrder = OrderAt(stance);
        figure.Show(0, isStepping: isOnFoot && pose is NpcPose.Stand or NpcPose.Walk && isOnFoot);
        Pivot.Position = new(0, 1.12f + stance.Height, 0);
        Sound(time);
    }

    /// And since when they have been going, or went last.
    bool GoesOnFoot(float time, out float since)
    {
        since = -1;
        for (var i = Steps.Count - 1; i >= 0; i--)
            if (Steps[i] is { IsOnFoot: true } step && step.At <= time)
            {
                since = step.At;
                return time < step.End;
            }
        return false;
    }

    /// Who leads the others is heard walking, and everybody at work.
    void Sound(float time)
    {
        if (figure.Beat == heardBeat)
            return;
        heardBeat = figure.Beat;
        if (time - heardAt is < 0.1f and >= 0)
            return;
        heardAt = time;
        if (figure.IsStepping && npc != null)
            sounds?.FireOnceEvent(hub.FindStepSound(npc, At(time).Foot));
        else if (figure.Strike > 0)
            sounds?.FireOnceEvent(person switch { "mara" => "Hammer", "timo" => "Knock", _ => "Gather" }, 0.6f);
    }

    static Vector2 OnGround(Vector2 onScreen) => onScreen with { Y = onScreen.Y / Slant };
    static float Direction(Vector2 way) => MathF.Atan2(way.Y, way.X) * (180 / MathF.PI);

    // ---- The end

    public override void End()
    {
        npc?.StepIn(At(Length).Foot, figure.Heading);
        whole.Destroy();
    }
}
