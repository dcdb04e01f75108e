namespace Cloudlift.Game.Library;

/// What follows by itself from a scene, or from a state in which a thing goes on alone. The game does it all at once, so
/// it has to come to an end.
public sealed class Consequences(ILibrary tables)
{
    /// Many times what any story wants.
    const int MostSteps = 1000, Deepest = 50;

    /// Scene is 0 for a thing's state, and the other way round.
    readonly record struct Cause(int Scene, int Thing, int State);

    /// More than the most for what never ends.
    readonly Dictionary<Cause, int> steps = [];

    /// Each scene and state that brings itself about, or more than anybody could watch.
    public IEnumerable<LibraryException> WithoutEnd()
    {
        foreach (var scene in tables.ActionsContainer.EachItem)
            if (StepsOf(new(scene.Id, 0, 0), 0) > MostSteps)
                yield return new("actionsContainer", $"id {scene.Id}", "this scene never ends: it leads back to itself, or to more than a thousand steps");
        foreach (var state in tables.MapItems.EachItem.SelectMany(item => item.States ?? []))
            if (state.IsAutoStart && StepsOf(new(0, state.ItemId, state.Order), 0) > MostSteps)
                yield return new("mapItemStates", $"itemId {state.ItemId}, order {state.Order}", "this state begins by itself and never ends: it leads back to itself");
    }

    int StepsOf(Cause cause, int depth)
    {
        if (steps.TryGetValue(cause, out var known))
            return known;
        steps[cause] = MostSteps + 1; // for whoever comes back here
        var sum = 0;
        if (depth < Deepest)
            foreach (var action in cause.Scene > 0 ? tables.ActionsContainer.GetActions(cause.Scene) ?? [] : tables.MapItems[cause.Thing, cause.State]?.Actions ?? [])
                if ((sum = Add(sum, StepsOf(action, cause, depth + 1))) > MostSteps)
                    break;
        return steps[cause] = depth < Deepest ? sum : MostSteps + 1;
    }

    int StepsOf(StateAction action, Cause cause, int depth)
    {
        var (sum, target) = (1, Number(action, "libId"));
        foreach (var part in action.Params.GetValueOrDefault("actions") as StateAction[] ?? [])
            sum = Add(sum, StepsOf(part, cause, depth));
        switch (action.Name)
        {
            case "actionsContainer":
                return Add(sum, StepsOf(new Cause(target, 0, 0), depth));
            case "setState":
                return Add(sum, Begin(target, Number(action, "state"), depth));
            case "nextState" when target == 0:
                return Add(sum, Begin(cause.Thing, cause.State + 1, depth));
            default:
                return sum;
        }
    }

    int Begin(int thing, int state, int depth) => tables.MapItems[thing, state] is { IsAutoStart: true } ? StepsOf(new Cause(0, thing, state), depth) : 0;

    static int Add(int a, int b) => Math.Min(a + b, MostSteps + 1);

    static int Number(StateAction action, string name) => action.Params.GetValueOrDefault(name) as int? ?? 0;
}
