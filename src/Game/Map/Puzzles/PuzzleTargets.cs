using System.Numerics;
using Cloudlift.Engine.Routines;
using Cloudlift.Game.Map.Objects;
using Cloudlift.Game.Saves;

namespace Cloudlift.Game.Map.Puzzles;

/// A puzzle as what a quest points at: one target. While it runs its parts show themselves, one after the other.
public abstract class PuzzleTargets : MapObjectComponent, ITargetPointControl
{
    BasePuzzleController? puzzle;
    Routine? marking;

    protected BasePuzzleController Puzzle => puzzle ??= Object.Need<BasePuzzleController>();
    protected abstract IReadOnlyList<BasePuzzlePart> Children { get; }

    public Vector2 TargetPosition => MapObject.Position;
    public Vector2 NavigationPivot => Puzzle.ViewPosition;
    public Vector2 MarkerPivot => MapObject.Pivot.WorldPosition is var place ? new(place.X, place.Y) : default;
    public bool TargetIsAvailable => MapObject.IsAvailable;
    public bool IsPuzzle => true;
    public MapObjectController Controller => MapObject;

    public void Init(bool parentNavigation) { }

    public abstract bool ShowNavigation(out IReadOnlyList<Vector2> positions, IComparer<ITargetPointControl>? comparer = null);
    public abstract bool ShowNavigationPointer(out IReadOnlyList<NavigationPointerData> pointers);
    public abstract bool ShowMarkers(out IReadOnlyList<MarkerData> markers);

    public void ShowOutline(bool isShown) => MapObject.Object.GetBelow<MapItemView>()?.ShowOutline(isShown);

    /// From the first on, also when they haven't come to an end yet.
    protected void MarkNavigation()
    {
        marking?.Stop();
        Puzzle.Hum();
        marking = Run(OneAfterTheOther());
    }

    IEnumerator<Wait> OneAfterTheOther()
    {
        foreach (var child in Children)
        {
            if (Puzzle.IsActive && IsMeant(child))
                Puzzle.Navigate(child);
            yield return Wait.Seconds(Puzzle.Place.Pace);
        }
    }

    protected virtual bool IsMeant(BasePuzzlePart part) => true;
}

/// Most puzzles: all parts show themselves, decoys too. While it runs nothing else points at it.
public sealed class PuzzleAllTargetsController : PuzzleTargets
{
    BasePuzzlePart[]? children;

    protected override IReadOnlyList<BasePuzzlePart> Children => children ??= [.. Puzzle.Parts, .. Puzzle.FakeParts];

    Vector2 Pivot => Puzzle.IsActive ? NavigationPivot : MarkerPivot;

    public override bool ShowNavigation(out IReadOnlyList<Vector2> positions, IComparer<ITargetPointControl>? comparer = null)
    {
        positions = Children.Count > 0 ? [Pivot] : [];
        return Children.Count > 0;
    }

    public override bool ShowNavigationPointer(out IReadOnlyList<NavigationPointerData> pointers)
    {
        pointers = Children.Count > 0 ? [new(Pivot, MapObject)] : [];
        if (Puzzle.IsActive)
            MarkNavigation();
        return Puzzle.IsActive;
    }

    public override bool ShowMarkers(out IReadOnlyList<MarkerData> markers)
    {
        markers = Children.Count > 0 && !Puzzle.IsActive ? [new(MarkerPivot, MapObject)] : [];
        return false;
    }
}

/// A way that is lit: only what can be lit now shows itself.
public sealed class FirePathTargetsController : PuzzleTargets
{
    protected override IReadOnlyList<BasePuzzlePart> Children => Puzzle.Parts;

    protected override bool IsMeant(BasePuzzlePart part) => part.State != PuzzleState.Correct && ((FirePathPuzzlePart)part).IsWithinReach && part.TryGetEmptyNeghbors(out _);

    public override bool ShowNavigation(out IReadOnlyList<Vector2> positions, IComparer<ITargetPointControl>? comparer = null)
    {
        positions = Children.Count > 0 ? [NavigationPivot] : [];
        return Children.Count > 0;
    }

    public override bool ShowNavigationPointer(out IReadOnlyList<NavigationPointerData> pointers)
    {
        pointers = Children.Count > 0 ? [new(NavigationPivot, MapObject)] : [];
        if (Puzzle.IsActive)
            MarkNavigation();
        return false;
    }

    public override bool ShowMarkers(out IReadOnlyList<MarkerData> markers)
    {
        markers = [];
        return false;
    }
}
