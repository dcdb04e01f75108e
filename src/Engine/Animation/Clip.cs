using System.Numerics;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Engine.Animation;

/// What moves, and what is called, over a stretch of time. Written beside the view it moves:
///     new Clip("Hint") { Loops = true }.Scale(root, (0, 1), (0.2f, 1.15f), (0.4f, 1)).At(0.4f, OnWiggled)
public sealed class Clip(string name, float length = 0)
{
    readonly List<Track> tracks = [];
    readonly List<(float Time, Action Call)> events = [];

    public string Name => name;

    /// Seconds: as given, or until the last key or event.
    public float Length { get; private set; } = length;

    public bool Loops { get; init; }

    public Clip Add(Track track)
    {
        tracks.Add(track);
        Length = Math.Max(Length, track.Length);
        return this;
    }

    /// Calls a method when the time is reached, once each time round.
    public Clip At(float time, Action call)
    {
        var at = events.FindIndex(e => e.Time > time);
        events.Insert(at < 0 ? events.Count : at, (time, call));
        Length = Math.Max(Length, time);
        return this;
    }

    public Clip AtEnd(Action call) => At(Length, call);

    public Clip Value(Action<float> set, params ReadOnlySpan<Key> keys) => Add(new ValueTrack(new Curve(keys), set, null));

    /// With a getter, a clip that takes over from another one starts at the value it finds.
    public Clip Value(Func<float> get, Action<float> set, params ReadOnlySpan<Key> keys) => Add(new ValueTrack(new Curve(keys), set, get));

    public Clip Steps<T>(Action<T> set, params (float Time, T Value)[] keys) => Add(new StepTrack<T>(set, keys));

    public Clip Scale(SceneObject o, params ReadOnlySpan<Key> keys) =>
        Value(() => o.Scale.X, v => o.Scale = new Vector2(v), keys);

    public Clip ScaleX(SceneObject o, params ReadOnlySpan<Key> keys) =>
        Value(() => o.Scale.X, v => o.Scale = o.Scale with { X = v }, keys);

    public Clip ScaleY(SceneObject o, params ReadOnlySpan<Key> keys) =>
        Value(() => o.Scale.Y, v => o.Scale = o.Scale with { Y = v }, keys);

    public Clip Turn(SceneObject o, params ReadOnlySpan<Key> keys) =>
        Value(() => o.Rotation, v => o.Rotation = v, keys);

    public Clip MoveX(SceneObject o, params ReadOnlySpan<Key> keys) =>
        Value(() => o.Position.X, v => o.Position = o.Position with { X = v }, keys);

    public Clip MoveY(SceneObject o, params ReadOnlySpan<Key> keys) =>
        Value(() => o.Position.Y, v => o.Position = o.Position with { Y = v }, keys);

    public Clip Switch(SceneObject o, params (float Time, bool On)[] keys) => Steps(on => o.Active = on, keys);

    internal void Begin()
    {
        foreach (var track in tracks)
            track.Begin();
    }

    internal void Apply(float time, float weight)
    {
        foreach (var track in tracks)
            track.Apply(time, weight);
    }

    /// Calls what lies after `from` (or at it, when inclusive) up to and with `to`.
    internal void FireEvents(float from, float to, bool inclusive, object owner, Func<bool> goesOn)
    {
        for (var i = 0; i < events.Count; i++)
        {
            var (time, call) = events[i];
            if (time > to || time < from || (time == from && !inclusive))
                continue;
            try { call(); }
            catch (Exception failure) { Diagnostics.Log.Exception($"{owner}, clip \"{Name}\" at {time:0.##} s", failure); }
            // The call may have sent the machine elsewhere: the rest of this clip is over.
            if (!goesOn())
                return;
        }
    }
}
