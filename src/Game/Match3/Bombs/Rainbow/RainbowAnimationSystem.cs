/*
 * Gives each new beam its duration and turns its targets and bomb cells into timed blocks. Update
 * counts the unprocessed marks by beam id, handles combos that are not waiting, then single beams,
 * and hands the gathered blocks to FieldBlockSystem at the end. Process stores the duration as
 * RainbowDelayComponent, which the starts query excludes, so a beam is handled once. Hold marks
 * targets as processed in the same way, so that they are not held twice.
 */
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Works out how long a beam takes, and holds the places of its targets and of the bomb so long.
/// The targets of a combo get a time each, from the top row down.
public sealed class RainbowAnimationSystem : BoardSystem
{
    /// <summary>
    /// Higher Y first, then lower X: (2,5), (0,7), (1,5) become (0,7), (1,5), (2,5).
    /// </summary>
    static readonly Comparison<(Cell Cell, Entity Target)> FromTop = (a, b) =>
        a.Cell.Y != b.Cell.Y ? b.Cell.Y.CompareTo(a.Cell.Y) : a.Cell.X.CompareTo(b.Cell.X);

    readonly List<(Cell, FieldBlockInfo)> blockTargets = [];
    readonly Dictionary<int, int> targetCount = [];
    readonly List<(Cell, Entity)> inTurn = [];
    float collectDelay, animationOffset, comboDelay, comboBlockOffset;
    Query unprocessed = null!, starts = null!, targets = null!;
    FieldBlockSystem locks = null!;

    protected override void Created()
    {
        RequireMainLoop();
        unprocessed = Require(Match.All<RainbowMarkComponent>().None<RainbowBlockProcessedComponent>());
        starts = Require(Match.All<RainbowAnimationStartComponent>().None<RainbowDelayComponent>());
        targets = Find(Match.All<RainbowMarkComponent, PositionComponent>().None<CollectHandlerComponent, RainbowBlockProcessedComponent>());
        locks = World.System<FieldBlockSystem>();
    }

    protected internal override void ReadSettings()
    {
        collectDelay = Setting(M3Setting.RainbowCollectDelay);
        comboDelay = Setting(M3Setting.RocketRainbowComboDelay);
        animationOffset = Setting(M3Setting.RainbowAnimationOffset, 0);
        comboBlockOffset = Setting(M3Setting.RainbowComboBlockOffset, 0);
    }

    protected override void Update(float delta)
    {
        blockTargets.Clear();
        targetCount.Clear();
        // Counted before any beam is handled, because Hold takes targets out of this query.
        foreach (var target in unprocessed)
        {
            var id = World.Get<RainbowMarkComponent>(target).Id;
            targetCount[id] = targetCount.GetValueOrDefault(id) + 1;
        }
        // The beams of single bombs take whatever combos leave.
        foreach (var start in starts)
            if (World.Get<RainbowAnimationStartComponent>(start) is { IsCombo: true, IsWaiting: false })
                Process(start);
        // A combo that is still waiting is handled in neither loop. It stays in starts and is
        // looked at again in a later update.
        foreach (var start in starts)
            if (!World.Get<RainbowAnimationStartComponent>(start).IsCombo)
                Process(start);
        locks.ModifyTargetsPool(blockTargets);
    }

    void Process(Entity beam)
    {
        var start = World.Get<RainbowAnimationStartComponent>(beam);
        // With an offset of 0.1, a collect delay of 0.05 and 6 marks the beam takes 0.4. Without
        // marks of its own id it takes 0, and the offset is dropped too.
        var duration = targetCount.TryGetValue(start.Id, out var count) ? animationOffset + collectDelay * count : 0;
        World.Add(beam, new RainbowDelayComponent(duration));
        // A combo holds only the marks with its own id, while a single beam holds all that are
        // left, whatever their id, for one common time.
        if (start.IsCombo)
            HoldInTurn(start.Id, duration);
        else
            foreach (var target in targets)
                Hold(target, duration);
        // For a combo this comes to the same time as its first target gets in HoldInTurn.
        if (start.Held is var (first, second))
            HoldBomb(first, second, new FieldBlockInfo(duration + comboBlockOffset + (start.IsCombo ? comboDelay : 0)));
    }

    void HoldInTurn(int id, float time)
    {
        inTurn.Clear();
        foreach (var target in targets)
            if (World.Get<RainbowMarkComponent>(target).Id == id)
                inTurn.Add((World.Get<PositionComponent>(target).Position, target));
        inTurn.Sort(FromTop);
        // With a duration of 1, a combo delay of 0.2 and a block offset of 0.1 the first target
        // gets 1.3 and the second 1.6. If the second belongs to a hierarchy group, the time does
        // not move on and the third gets 1.6 as well.
        time += comboDelay + comboBlockOffset;
        foreach (var (_, target) in inTurn)
        {
            // RainbowBombSpawnSystem reads this time to decide when the target is collected and
            // when the bomb made from it goes off.
            World.Add(target, new RainbowBlockDelay(time));
            Hold(target, time);
            // Pieces of a stack go together with the next target.
            if (!World.Has<ItemHierarchyGroupComponent>(target))
                time += comboDelay + comboBlockOffset;
        }
    }

    void Hold(Entity target, float time)
    {
        World.Add<RainbowBlockProcessedComponent>(target);
        blockTargets.Add((World.Get<PositionComponent>(target).Position, new FieldBlockInfo(time)));
    }

    void HoldBomb(Cell first, Cell second, in FieldBlockInfo hold)
    {
        // The two cells can be the same, and then only one block is added.
        blockTargets.Add((first, hold));
        if (second != first)
            blockTargets.Add((second, hold));
    }
}
