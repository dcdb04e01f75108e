using System.Numerics;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Model;

namespace Cloudlift.Game.Map.Objects;

/// Several things that count as one. A quest that asks for it points at those of them whose turn it is.
public sealed class MetaObjectController(int metaId, IReadOnlyList<MapObjectController> parts) : Component, ITargetPointControl
{
    /// The second waits a little for the first to be seen, and so on.
    const float AnimationDelay = 0.05f;

    [Inject] readonly IMetaItemInternal metaItems = null!;

    public int MetaId => metaId;
    public int MetaState => metaItems.GetOrCreateItem(metaId).State;
    public IReadOnlyList<MapObjectController> GetMapObjects() => parts;

    IEnumerable<MapObjectController> Valid => parts.Where(part => part is { IsAlive: true, IsGone: false } && metaItems.MetaStateValid(metaId, part.ItemState));

    protected override void Created() => metaItems.Init(metaId, [.. parts.Select(part => part.Id)]);

    // ---- For quests

    public Vector2 TargetPosition => parts.Count == 0 ? default : parts.Aggregate(Vector2.Zero, (sum, part) => sum + part.Position) / parts.Count;
    public Vector2 NavigationPivot => TargetPosition;
    public Vector2 MarkerPivot => TargetPosition;
    public bool TargetIsAvailable => Valid.Any(part => part.IsAvailable);
    public bool IsPuzzle => false;
    public MapObjectController? Controller => Valid.FirstOrDefault();

    public void Init(bool parentNavigation) { }

    public bool ShowNavigation(out IReadOnlyList<Vector2> positions, IComparer<ITargetPointControl>? comparer = null)
    {
        var targets = Valid.Select(part => part.TargetPointControl).OfType<ITargetPointControl>();
        positions = [.. (comparer is null ? targets : targets.Order(comparer)).Select(target => target.NavigationPivot)];
        return false;
    }

    public bool ShowNavigationPointer(out IReadOnlyList<NavigationPointerData> pointers)
    {
        pointers = [.. Valid.Select(part => new NavigationPointerData(part.NavigationPivot, part))];
        return false;
    }

    public bool ShowMarkers(out IReadOnlyList<MarkerData> markers)
    {
        markers = [.. Valid.Select(part => new MarkerData(new(part.Pivot.WorldPosition.X, part.Pivot.WorldPosition.Y), part))];
        return false;
    }

    public void ShowOutline(bool isShown)
    {
        foreach (var part in isShown ? Valid : parts.Where(part => part.IsAlive))
            part.TargetPointControl?.ShowOutline(isShown);
    }

    /// One after the other they are seen to be meant.
    public void Navigate()
    {
        var wait = 0f;
        foreach (var part in Valid)
        {
            After(wait, () => part.Animate(MapObjectAnimations.OnNavigation));
            wait += AnimationDelay;
        }
    }
}
