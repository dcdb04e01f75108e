namespace Cloudlift.Engine.Animation;

/// A state of a machine's layer: its clip, and where it goes from there.
public sealed class AnimatorState
{
    readonly AnimatorLayer layer;

    internal AnimatorState(AnimatorLayer layer, string name, Clip? clip)
    {
        this.layer = layer;
        Name = name;
        Clip = clip;
    }

    public string Name { get; }
    public Clip? Clip { get; }
    public float Speed { get; set; } = 1;

    internal List<Transition> Transitions { get; } = [];
    internal Transition? AtEnd { get; private set; }

    /// Leaves for another state when the trigger is set; that uses it up.
    public AnimatorState On(string trigger, string to, float blend = 0)
    {
        Transitions.Add(layer.OnTrigger(trigger, to, blend));
        return this;
    }

    /// Leaves for another state as soon as the flag has this value.
    public AnimatorState When(string flag, bool value, string to, float blend = 0)
    {
        Transitions.Add(layer.WhenFlag(flag, value, to, blend));
        return this;
    }

    /// Goes on to another state when the clip is over.
    public AnimatorState Then(string to, float blend = 0)
    {
        AtEnd = new Transition(to, blend, null, false);
        return this;
    }
}

sealed record Transition(string To, float Blend, Parameter? Parameter, bool Value)
{
    public bool IsOpen => Parameter!.IsSet == Value;
}

sealed class Parameter(bool isTrigger)
{
    public readonly bool IsTrigger = isTrigger;
    public bool IsSet;
}
