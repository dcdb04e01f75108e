using System.Numerics;
using Cloudlift.Engine.Mathematics;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Map.Field;
using Cloudlift.Game.Map.Ground;
using Cloudlift.Game.Map.Npcs;
using static Cloudlift.Game.Map.Npcs.NpcCourse;

namespace Cloudlift.Game.Map.Timelines;

/// Somebody in a scene. A copy acts, and whoever it is on the map is hidden meanwhile; at the end they stand where it stood.
sealed class SceneActor : SceneBody
{
    /// Of poses with two halves; who strikes with a tool takes longer.
    const float ChangeOfSides = 6, UsualPace = 0.24f, WorkingPace = 0.17f;

    readonly record struct Acting(NpcPose Pose, int First, bool EndsWithTheWay);
    readonly record struct View(float Heading, SceneBody? At, Vector2? Place);

    readonly NpcFigure figure;
    readonly SceneObject whole;
    readonly NpcVisual? npc;
    readonly HandOver handOver;
    readonly CharacterLight? light;
    readonly NpcHub hub;
    readonly IExplorationSoundDispatcher? sounds;
    readonly SceneSteps<Acting> acts = new(new(NpcPose.Stand, 0, false));
    readonly SceneSteps<float> paces = new(float.NaN);
    readonly SceneSteps<View> views = new(new(float.NaN, null, null));
    readonly string person;
    Stance? last;
    float side = 1, heardAt, shownAt;
    int heardBeat;
    bool isPrepared;

    /// Light: what they carry through the dark, if anything.
    public SceneActor(string name, string person, NpcHub hub, IExplorationSoundDispatcher? sounds, SceneObject stage, CharacterLight? light) : base(name)
    {
        (this.person, this.hub, this.sounds, this.light) = (person, hub, sounds, light);
        npc = hub.Find(name);
        figure = new(person);
        whole = new($"Actor {name}", figure, Pivot);
        stage.Add(whole);
        Pivot.Position = new(0, 1.12f, 0);
        figure.PrepareToAct();
        if (light != null)
            whole.Add(light);
        handOver = new(npc);
        Start = handOver.Start;
        if (Start is null)
            return;
        figure.Heading = handOver.Heading;
        side = figure.LooksRight ? -1 : 1;
    }

    bool Floats => figure.Floats;

    public override void Add(SceneLine line, Func<SceneSpot, SceneBody?> find)
    {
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

    /// Who holds on to somebody comes with them.
    public override void Prepare(Func<float, Rect> view, float length)
    {
        if (isPrepared)
            return;
        isPrepared = true;
        if (Steps is [{ Target: SceneActor other }, ..])
            other.Prepare(view, length);
        if (Start is null)
            handOver.Plan(FirstAt, length, Floats, Written, Opacity.At, view);
        else if (Steps is [{ For: 0 } first, ..])
            handOver.Plan(first.At, length, Floats, Written, Opacity.At, view);
        base.Prepare(view, length);
    }

    protected override Stance Shown(float time) => handOver.At(time, Written(time));

    /// Who has somewhere to go walks, unless the line says what they do instead.
    protected override bool IsOnFoot(SceneLine line) => !Floats && line is { For: > 0, Does: null or "tiptoe" or "sleepwalk" or "walk", Hop: null } && (line.To ?? line.With) != null;

    /// The small cloud holds on to a sleeve, on the side where one sees it.
    protected override Vector2 HandOn(SceneBody carrier, float time) => new Vector2(0.36f * (carrier is SceneActor actor ? actor.side : 1), -0.03f);

    // ---- One moment

    public override void Apply(float time, float weight)
    {
        if (!whole.IsAlive)
            return;
        var isThere = IsThere(time);
        if (whole.Active != isThere)
            whole.Active = isThere;
        if (!isThere)
            return;
        var stance = At(time);
        Place(whole, stance);
        handOver.Follow(stance);
        var way = stance.Foot - (last ?? stance).Foot;
        last = stance;
        figure.Walk(OnGround(way).Length());
        if (handOver.IsUnderWay(time))
            ShowOnTheWay(time, way);
        else
            ShowActing(time, stance, way);
        // Whoever holds on changes sides softly.
        side = Math.Clamp(side + (figure.LooksRight ? -1 : 1) * ChangeOfSides * Math.Max(0, time - shownAt), -1, 1);
        shownAt = time;
        Pivot.Position = new(0, 1.12f + stance.Height, 0);
        Sound(time);
    }

    /// As the map had them, until they are where the scene needs them.
    void ShowOnTheWay(float time, Vector2 way)
    {
        figure.Heading = handOver.Runs(time) && way.LengthSquared() > 1e-8f ? Direction(way) : handOver.Heading;
        figure.Act(handOver.Pose, 0, time, 0, 0);
        Show(At(time), Presence(time), isStepping: handOver.Runs(time) && !Floats);
    }

    void ShowActing(float time, Stance stance, Vector2 way)
    {
        var isOnFoot = GoesOnFoot(time, out var since);
        var (at, act) = acts.At(time);
        var (lookedAt, view) = views.At(time);
        if (isOnFoot && (lookedAt < since || views.IsEmpty))
        {
            if (way.LengthSquared() > 1e-8f)
                figure.Heading = Direction(way);
        }
        else if (!float.IsNaN(view.Heading) && (lookedAt >= since || since < 0))
            figure.Heading = view.At?.At(time).Foot is { } other && other != stance.Foot ? Direction(other - stance.Foot) : view.Place is { } place ? Direction(place - stance.Foot) : view.Heading;

        var pace = paces.At(time).Value;
        if (float.IsNaN(pace))
            pace = act.Pose switch { NpcPose.Stand => 0, NpcPose.Work => WorkingPace, NpcPose.Chew => 0.35f, _ => UsualPace };
        var isStill = act.First > 0 || act.Pose is NpcPose.Tiptoe or NpcPose.Sleepwalk or NpcPose.Slide && way == default;
        var pose = act.EndsWithTheWay && !isOnFoot ? NpcPose.Stand : act.Pose;
        figure.Act(pose, act.First, time - at, isStill ? 0 : pace, pose == NpcPose.Work && pace > 0 && !Floats ? 0.05f : 0);
        Show(stance, Opacity.At(time) * Presence(time), isStepping: isOnFoot && pose is NpcPose.Stand or NpcPose.Walk && isOnFoot);
    }

    /// Who holds on to somebody goes and comes with them.
    float Presence(float time)
    {
        var share = handOver.Presence(time);
        var who = this;
        for (var left = MostInARow; left > 0 && who.Steps is [{ IsCarried: true, Target: SceneActor other }, ..]; left--)
            share *= (who = other).handOver.Presence(time);
        return share;
    }

    void Show(Stance stance, float opacity, bool isStepping)
    {
        (figure.Height, figure.Opacity, figure.SortingOrder) = (stance.Height, opacity, OrderAt(stance));
        figure.Show(0, isStepping);
        light?.Strength = opacity;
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

    // ---- The end

    /// What they carry is there.
    public void Keep(Vector2 place, Keepsake thing) =>
        npc?.Carry(new SceneObject("Keepsake", thing) { Position = CorrectionZHelper.GetZCorrection(place - (last?.Foot ?? place)) });

    public override void End()
    {
        if (!whole.IsAlive)
            return;
        handOver.Back(last ?? Written(Length), figure.Heading);
        whole.DestroyNow();
    }
}
