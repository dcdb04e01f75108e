using Cloudlift.Engine.Scene;

namespace Cloudlift.Engine.Animation;

/// A state machine that moves the object it sits on and what lies below it.
/// Triggers stay set until a transition uses them, also while the object is off.
public sealed class Animator : Component, IAnimated
{
    readonly List<AnimatorLayer> layers = [];
    readonly Dictionary<string, Parameter> parameters = [];

    public float Speed { get; set; } = 1;

    /// Goes on while game time stands still: windows and curtains do.
    public bool Unscaled { get; init; }

    public AnimatorLayer Layer(string name = "Base")
    {
        foreach (var layer in layers)
            if (layer.Name == name)
                return layer;
        layers.Add(new AnimatorLayer(this, name));
        return layers[^1];
    }

    public string StateName => StateNameOf(0);
    public string StateNameOf(int layer) => layer < layers.Count ? layers[layer].Current?.Name ?? "" : "";

    /// Setting what no transition listens to does nothing.
    public void SetTrigger(string name)
    {
        if (parameters.TryGetValue(name, out var trigger))
            trigger.IsSet = true;
    }

    public void ResetTriggers()
    {
        foreach (var parameter in parameters.Values)
            if (parameter.IsTrigger)
                parameter.IsSet = false;
    }

    public void SetFlag(string name, bool value) => ParameterOf(name, isTrigger: false).IsSet = value;
    public bool Flag(string name) => parameters.TryGetValue(name, out var flag) && flag.IsSet;

    public void Play(string state, int layer = 0, float normalizedTime = 0) => layers[layer].Play(state, normalizedTime);

    /// Follows what was just set without letting time pass.
    public void Evaluate() => Advance(0);

    /// One step by hand, in seconds.
    public void Advance(float seconds)
    {
        for (var i = 0; i < layers.Count; i++)
            layers[i].Advance(seconds * Speed);
    }

    void IAnimated.Animate() => Advance(Unscaled ? Time.UnscaledDelta : Time.Delta);

    protected override void TurnedOn()
    {
        foreach (var layer in layers)
            layer.Restart();
    }

    /// What was asked of it while it came shows in its first picture.
    protected override void Started() => Evaluate();

    internal Parameter ParameterOf(string name, bool isTrigger)
    {
        if (!parameters.TryGetValue(name, out var parameter))
            parameters[name] = parameter = new Parameter(isTrigger);
        return parameter;
    }
}
