namespace Cloudlift.Engine.Sound;

/// A named output, such as "Music" or "Board": its volume counts for every source that plays into it,
/// and so do the volumes of the groups above it.
public sealed class MixerGroup(string name, MixerGroup? parent = null)
{
    public string Name { get; } = name;
    public MixerGroup? Parent { get; } = parent;
    public float Volume { get; set; } = 1;
    public bool Mute { get; set; }

    public float TotalVolume => Mute ? 0 : Volume * (Parent?.TotalVolume ?? 1);

    public override string ToString() => Name;
}

/// A set of output volumes to switch to at once; outputs that it does not name stay as they are.
public sealed record MixerSnapshot(string Name, params (string Group, float Volume)[] Volumes);

/// The game's outputs: one master, and groups below it.
public sealed class Mixer
{
    readonly List<MixerGroup> groups = [];

    public Mixer(params ReadOnlySpan<string> names)
    {
        foreach (var name in names)
            groups.Add(new MixerGroup(name, Output));
    }

    /// Everything goes through it; also takes what names no group.
    public MixerGroup Output { get; } = new("Master");

    /// By name, or by a path whose last part is the name ("Master/Music").
    public MixerGroup? FindGroup(string name)
    {
        var last = name.AsSpan(name.LastIndexOf('/') + 1);
        foreach (var group in groups)
            if (last.SequenceEqual(group.Name))
                return group;
        return last.SequenceEqual(Output.Name) ? Output : null;
    }

    public void Apply(MixerSnapshot snapshot)
    {
        foreach (var (name, volume) in snapshot.Volumes)
            if (FindGroup(name) is { } group)
                group.Volume = volume;
            else
                Diagnostics.Log.Warning($"The sound snapshot {snapshot.Name} names an output \"{name}\" that does not exist");
    }
}
