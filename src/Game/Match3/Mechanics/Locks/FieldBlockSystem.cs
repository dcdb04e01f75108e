using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Locks places that something is about to cross or to land on: nothing falls into them or out of them meanwhile.
/// Whoever sends something hands its cells in; the locks stand later in the same frame.
public sealed class FieldBlockSystem : BoardSystem
{
    readonly Dictionary<Cell, (int Call, FieldBlockInfo Info)> targets = [];
    Query building = null!;
    int calls;

    /// Of one call the longest delay holds for a cell, of several calls in a frame the first one.
    /// An endless lock goes before both: its owner counts on it.
    public void ModifyTargetsPool(IReadOnlyList<(Cell Cell, FieldBlockInfo Info)> locks)
    {
        calls++;
        for (var i = 0; i < locks.Count; i++)
        {
            var (cell, info) = locks[i];
            if (!targets.TryGetValue(cell, out var earlier) || info.Delay > earlier.Info.Delay && (earlier.Call == calls || info.IsEndless))
                targets[cell] = (calls, info);
        }
    }

    protected override void Created() => building = World.Query<LtInitComponent>();

    protected override void Update(float delta)
    {
        if (targets.Count == 0 || !building.IsEmpty)
            return;
        foreach (var (cell, (_, info)) in targets)
            Lock(Board.Places[cell], info);
        targets.Clear();
    }

    void Lock(Entity place, in FieldBlockInfo info)
    {
        if (World.Has<FieldBlockComponent>(place))
        {
            World.Get<FieldBlockComponent>(place).Delay += info.Delay;
            return;
        }
        World.Add(place, new FieldBlockComponent(info.Delay, IsFirstIteration: true));
        // For the collection that the rocket has ordered, unless another one has come before it.
        if (info.CollectedByRocket && World.Has<CollectDelayComponent>(place))
            World.Add(place, new CollectedByRocket(info.IsVertical));
    }
}
