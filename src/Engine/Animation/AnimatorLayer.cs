namespace Cloudlift.Engine.Animation;

/// One line of states; the layers of a machine run side by side. The first state is where it begins.
public sealed class AnimatorLayer
{
    readonly Animator animator;
    readonly Dictionary<string, AnimatorState> states = [];
    readonly List<Transition> fromAnywhere = [];
    readonly ClipPlayer player;
    AnimatorState? first, current;

    internal AnimatorLayer(Animator animator, string name)
    {
        this.animator = animator;
        Name = name;
        player = new(animator);
    }

    public string Name { get; }
    public AnimatorState? Current => current;
    public IEnumerable<AnimatorState> States => states.Values;

    /// Rounds of the current clip: 0.5 is half way, 1 the end of the first round.
    public float NormalizedTime => player.NormalizedTime;

    public AnimatorState State(string name, Clip? clip = null)
    {
        var state = new AnimatorState(this, name, clip);
        states.Add(name, state);
        first ??= state;
        return state;
    }

    /// From whatever state, when the trigger is set.
    public AnimatorLayer OnAny(string trigger, string to, float blend = 0)
    {
        fromAnywhere.Add(OnTrigger(trigger, to, blend));
        return this;
    }

    public void Play(string state, float normalizedTime = 0, float blend = 0)
    {
        if (!states.TryGetValue(state, out var next))
            throw new ArgumentException($"{animator}: the layer {Name} has no state \"{state}\"; it has {string.Join(", ", states.Keys)}");
        Enter(next, blend, normalizedTime);
    }

    /// Shows the first state at once: whatever is seen next must not be half of two.
    internal void Restart()
    {
        if (first is null)
            return;
        Enter(first, 0);
        first.Clip?.Apply(0, 1);
    }

    internal void Advance(float seconds)
    {
        if (current is null)
            Restart();
        if (current is null)
            return;
        FollowTransitions();

        // A short clip can end within the step: the rest of the time belongs to what follows.
        for (var hops = 0; hops < 8; hops++)
        {
            var state = current;
            if (!player.Advance(seconds, out var rest, state.Speed) || state.AtEnd is not { } onward)
                return;
            Enter(states[onward.To], onward.Blend);
            seconds = rest;
        }
    }

    internal Transition OnTrigger(string trigger, string to, float blend) => new(to, blend, animator.ParameterOf(trigger, isTrigger: true), true);
    internal Transition WhenFlag(string flag, bool value, string to, float blend) => new(to, blend, animator.ParameterOf(flag, isTrigger: false), value);

    void FollowTransitions()
    {
        for (var hops = 0; hops < 8; hops++)
            if (!Follow(current!.Transitions) && !Follow(fromAnywhere))
                return;
    }

    bool Follow(List<Transition> transitions)
    {
        foreach (var transition in transitions)
            if (transition.IsOpen && (transition.Parameter!.IsTrigger || transition.To != current!.Name))
            {
                if (transition.Parameter.IsTrigger)
                    transition.Parameter.IsSet = false;
                if (!states.TryGetValue(transition.To, out var next))
                    throw new InvalidOperationException($"{animator}: no state \"{transition.To}\" in the layer {Name}");
                Enter(next, transition.Blend);
                return true;
            }
        return false;
    }

    void Enter(AnimatorState state, float blend, float normalizedTime = 0)
    {
        current = state;
        player.Play(state.Clip, from: normalizedTime * (state.Clip?.Length ?? 0), blend: blend);
    }
}
