using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Takes the cells that bombs are going to clear and puts a timer on their places. DelayedCollectSystem does the rest.
public sealed class DelayTransferSystem : BoardSystem
{
    readonly List<(Cell Cell, FieldBlockInfo Info)> delayedCollectTargets = [];

    /// The cells with the seconds until each is cleared. For a cell that is already waiting the first order stands.
    public void AddDelayedCollectItems(IReadOnlyList<(Cell, FieldBlockInfo)> targets)
    {
        for (var i = 0; i < targets.Count; i++)
            delayedCollectTargets.Add(targets[i]);
    }

    protected override void Created() => RequireMainLoop();

    protected override void Update(float delta)
    {
        foreach (var (cell, info) in delayedCollectTargets)
            if (Board.Places[cell] is { IsNull: false } place && !World.Has<CollectDelayComponent>(place))
                World.Add(place, new CollectDelayComponent(info.Delay));
        delayedCollectTargets.Clear();
    }
}
