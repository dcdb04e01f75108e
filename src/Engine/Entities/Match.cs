/*
 * Describes a query by three sets of component types, which Query reads to test archetypes. The
 * sets never change after construction: And, Any and None each return a new Match with one set
 * extended through Join, so calls chain and a shared starting point stays as it was. The static
 * factories all start from Everything. World looks up existing queries by Key, so equal
 * descriptions lead to the same query.
 */
namespace Cloudlift.Engine.Entities;

/// What a query asks for: all of these, at least one of those, none of the others.
///     Match.All&lt;FieldItemComponent, PositionComponent&gt;().None&lt;FallComponent&gt;()
public sealed class Match
{
    /// <summary>
    /// With three empty sets no archetype is turned down, but World.Query still adds an exclusion
    /// of Template, as this match does not name it.
    /// </summary>
    public static readonly Match Everything = new([], [], []);

    readonly ComponentType[] all, any, none;
    /// <summary>
    /// Built on the first read of Key and kept, which works only because the three arrays are never
    /// written to afterwards.
    /// </summary>
    string? key;

    Match(ComponentType[] all, ComponentType[] any, ComponentType[] none)
    {
        this.all = all;
        this.any = any;
        this.none = none;
    }

    public IReadOnlyList<ComponentType> RequiredTypes => all;
    public IReadOnlyList<ComponentType> AnyTypes => any;
    public IReadOnlyList<ComponentType> ExcludedTypes => none;

    public static Match All<A>() => Of(ComponentType.Of<A>());
    public static Match All<A, B>() => Of(ComponentType.Of<A>(), ComponentType.Of<B>());
    public static Match All<A, B, C>() => Of(ComponentType.Of<A>(), ComponentType.Of<B>(), ComponentType.Of<C>());
    public static Match All<A, B, C, D>() => Of(ComponentType.Of<A>(), ComponentType.Of<B>(), ComponentType.Of<C>(), ComponentType.Of<D>());
    public static Match All<A, B, C, D, E>() =>
        Of(ComponentType.Of<A>(), ComponentType.Of<B>(), ComponentType.Of<C>(), ComponentType.Of<D>(), ComponentType.Of<E>());

    /// All of these kinds.
    public static Match Of(params ReadOnlySpan<ComponentType> types) => Everything.And(types);
    public static Match AnyOf(params ReadOnlySpan<ComponentType> types) => Everything.Any(types);

    public Match And<A>() => And(ComponentType.Of<A>());
    public Match And<A, B>() => And(ComponentType.Of<A>(), ComponentType.Of<B>());
    public Match And<A, B, C>() => And(ComponentType.Of<A>(), ComponentType.Of<B>(), ComponentType.Of<C>());
    public Match And(params ReadOnlySpan<ComponentType> types) => new(Join(all, types), any, none);

    /// One set of alternatives a query: further calls add to the same set.
    public Match Any<A, B>() => Any(ComponentType.Of<A>(), ComponentType.Of<B>());
    public Match Any<A, B, C>() => Any(ComponentType.Of<A>(), ComponentType.Of<B>(), ComponentType.Of<C>());
    public Match Any<A, B, C, D>() => Any(ComponentType.Of<A>(), ComponentType.Of<B>(), ComponentType.Of<C>(), ComponentType.Of<D>());
    /// <summary>
    /// Any of A, B followed by Any of C, D asks for at least one of the four, not for one from each
    /// pair.
    /// </summary>
    public Match Any(params ReadOnlySpan<ComponentType> types) => new(all, Join(any, types), none);

    public Match None<A>() => None(ComponentType.Of<A>());
    public Match None<A, B>() => None(ComponentType.Of<A>(), ComponentType.Of<B>());
    public Match None<A, B, C>() => None(ComponentType.Of<A>(), ComponentType.Of<B>(), ComponentType.Of<C>());
    public Match None<A, B, C, D>() => None(ComponentType.Of<A>(), ComponentType.Of<B>(), ComponentType.Of<C>(), ComponentType.Of<D>());
    public Match None(params ReadOnlySpan<ComponentType> types) => new(all, any, Join(none, types));

    /// Equal for the same sets, however they were written down.
    internal string Key => key ??= $"{Ids(all)}|{Ids(any)}|{Ids(none)}";

    /// <summary>
    /// Sorting makes the order of mention irrelevant: ids 7 and 3 give "3,7" either way. Ids are
    /// handed out as types are first used, so a key means something only within one run.
    /// </summary>
    static string Ids(ComponentType[] types) => string.Join(',', types.Select(t => t.Id).Order());

    /// <summary>
    /// Copies the old set and appends what is new, in order of mention. Dropping duplicates matters
    /// for Key: naming id 3 twice must give "3", not "3,3", or the same set would get two queries.
    /// Comparing by reference is enough, since each type has one ComponentType instance.
    /// </summary>
    static ComponentType[] Join(ComponentType[] old, ReadOnlySpan<ComponentType> added)
    {
        var joined = new List<ComponentType>(old);
        foreach (var type in added)
            if (!joined.Contains(type))
                joined.Add(type);
        return [.. joined];
    }

    /// <summary>
    /// Required A and B with C excluded reads "A B !C"; Query.Single puts this text in its error.
    /// </summary>
    public override string ToString() =>
        string.Join(" ", all.Select(t => t.Name).Concat(any.Length > 0 ? [$"any({string.Join(", ", any.Select(t => t.Name))})"] : [])
            .Concat(none.Select(t => "!" + t.Name)));
}
