using System.Numerics;
using Cloudlift.Engine.Animation;
using Cloudlift.Engine.Mathematics;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Map.Field;

namespace Cloudlift.Game.Map.Timelines;

/// Somebody or something that a scene moves: the track of all lines that name them.
abstract class SceneBody(string name) : Track
{
    /// So many go by each other's places, one after the other.
    protected const int MostInARow = 8;

    protected readonly record struct Step(float At, float For, Ease Ease, Vector2[] Way, SceneBody? Target, bool IsCarried, Vector2? Shift, bool IsOnFoot)
    {
        public float End => At + For;
    }

    readonly record struct Jump(float At, float For, float Height);

    readonly List<Step> steps = [];
    readonly List<Jump> jumps = [];
    float length, shownAt = float.NaN;
    int asked;
    Stance shown;

    public string Name => name;
    public override float Length => length;

    /// Where they are before any line says so. None: their first line brings them.
    public Stance? Start { get; set; }

    public SceneNumber Up { get; } = new(0);
    public SceneNumber Turn { get; } = new(0);
    public SceneNumber Opacity { get; } = new(1);
    public float FirstAt { get; private set; } = float.PositiveInfinity;

    /// What bubbles hang on.
    public SceneObject Pivot { get; } = new("Pivot");

    /// Everybody and everything that lines may name has to be known by then.
    public virtual void Add(SceneLine line, Func<SceneSpot, SceneBody?> find)
    {
        FirstAt = Math.Min(FirstAt, line.At);
        length = Math.Max(length, line.At + line.For);
        if (line.Up is { } up)
            Up.Add(line, up);
        if (line.Turn is { } turn)
            Turn.Add(line, turn);
        if (line.Opacity is { } opacity)
            Opacity.Add(line, opacity);
        if (line.Hop is { } hop)
            jumps.Add(new(line.At, line.For > 0 ? line.For : 0.3f, hop));
        if ((line.With ?? line.To) is { } spot)
            Go(new(line.At, line.For, line.Ease, spot.Cells is { } cells ? [.. cells.Select(cell => ExplorationTilePosition.CellCenterToWorld(cell) + (line.Shift ?? default))] : [],
                spot.IsCells ? null : find(spot), line.With != null, line.Shift, IsOnFoot(line)));
        else if (line.Shift is { } shift) // from wherever the last line has brought them
            Go(steps.Count > 0 ? steps[^1] with { At = line.At, For = line.For, Ease = line.Ease, Shift = (steps[^1].Shift ?? default) + shift, Way = [.. steps[^1].Way.TakeLast(1).Select(at => at + shift)], IsOnFoot = IsOnFoot(line) }
                : new(line.At, line.For, line.Ease, Start is { } start ? [start.Foot + shift] : [], null, false, shift, IsOnFoot(line)));
    }

    protected void Go(Step step) => steps.Add(step);
    protected IReadOnlyList<Step> Steps => steps;

    protected virtual bool IsOnFoot(SceneLine line) => false;

    /// Where they hold on to somebody who carries them, when no line says it.
    protected virtual Vector2 HandOn(SceneBody carrier, float time) => default;

    // ---- Where they are

    /// At this moment; asked often, by all who look at them or ride on them.
    public Stance At(float time)
    {
        // Two who go by each other's place at the same moment stay where they were: neither can tell the other.
        if (time == shownAt || asked == MostInARow)
            return shown;
        asked++;
        try { (shownAt, shown) = (time, Shown(time)); }
        finally { asked--; }
        return shown;
    }

    /// As the lines say. The view goes by it, also while somebody is still on their way.
    public Stance Written(float time)
    {
        var stance = Fold(time, steps.Count);
        return stance with { Height = stance.Height + Up.At(time) + Hop(time), Turn = stance.Turn + Turn.At(time) };
    }

    protected virtual Stance Shown(float time) => Written(time);

    /// All lines are known now. View: what the player sees at any moment of its length.
    public virtual void Prepare(Func<float, Rect> view, float length) => shownAt = float.NaN;

    /// They stand somewhere by then.
    public bool IsThere(float time) => Start != null || time >= FirstAt;

    Stance Fold(float time, int count)
    {
        var from = count - 1;
        while (from >= 0 && steps[from].End > time)
            from--;
        var stance = from >= 0 ? Goal(steps[from], time) : Start ?? (steps.Count > 0 ? Goal(steps[0], steps[0].At) : default);
        for (var i = from + 1; i < count && steps[i] is var step && step.At <= time; i++)
            stance = Along(stance, step, SceneNumber.Share(time, step.At, step.For, step.Ease), time);
        return stance;
    }

    /// Whoever rides stays in their place while it tilts and rises.
    Stance Goal(in Step step, float time)
    {
        if (step.Target is not { } target)
            return new(step.Way.Length > 0 ? step.Way[^1] : default);
        if (!step.IsCarried)
            return new(target.At(step.At).Foot + (step.Shift ?? default));
        var (carrier, place) = (target.At(time), step.Shift ?? HandOn(target, time));
        var (sin, cos) = MathF.SinCos(-carrier.Turn * (MathF.PI / 180));
        var high = Up.At(time);
        var tilted = new Vector2(place.X * cos - high * sin, place.X * sin + high * cos - high);
        return new(carrier.Foot + new Vector2(tilted.X, place.Y), carrier.Height + tilted.Y, carrier.Turn);
    }

    Stance Along(Stance from, in Step step, float share, float time)
    {
        if (step.Way.Length < 2)
            return Stance.Mix(from, Goal(step, time), share);
        var whole = Vector2.Distance(from.Foot, step.Way[0]);
        for (var i = 1; i < step.Way.Length; i++)
            whole += Vector2.Distance(step.Way[i - 1], step.Way[i]);
        var (at, left) = (from.Foot, share * whole);
        foreach (var corner in step.Way)
        {
            var far = Vector2.Distance(at, corner);
            if (left <= far)
                return new(far > 0 ? Vector2.Lerp(at, corner, left / far) : corner, from.Height * (1 - share), from.Turn * (1 - share));
            (at, left) = (corner, left - far);
        }
        return new(at);
    }

    float Hop(float time)
    {
        var height = 0f;
        foreach (var (at, seconds, high) in jumps)
            if (time > at && time < at + seconds && (time - at) / seconds is var share)
                height += high * 4 * share * (1 - share);
        return height;
    }

    // ---- To be seen

    /// What flies so high is seen before all that stands below it.
    protected static int OrderAt(Stance stance) => stance.Height > 1.3f ? MapOrder.Air : MapOrder.Standing;

    /// Puts their object there. What is in the air keeps the depth of the ground below it.
    protected void Place(SceneObject on, Stance stance)
    {
        var place = CorrectionZHelper.GetZCorrection(stance.Foot);
        if (on.Position != place)
            on.Position = place;
        on.Rotation = -stance.Turn;
    }

    /// The scene is over, and everything is as the story says.
    public abstract void End();
}
