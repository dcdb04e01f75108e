/*
 * Gathers the board services that effects share; the container fills it, and the private setters
 * keep its users from replacing them.
 */
using Cloudlift.Engine.Injection;

namespace Cloudlift.Game.Match3;

/// What a running effect may use of its board.
public sealed class Match3AnimationContext
{
    [Inject] public ICurveFieldController CurveFieldController { get; private init; } = null!;
    [Inject] public IFieldHighlights FieldHighlights { get; private init; } = null!;
    [Inject] public Sparks Sparks { get; private init; } = null!;
    [Inject] public Board Board { get; private init; } = null!;
    /// <summary>
    /// Null when none is registered, so effects must check before shaking it.
    /// </summary>
    [Inject(Optional = true)] public BoardCamera? Camera { get; private init; }
}
