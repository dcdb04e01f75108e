using Cloudlift.Engine.Entities;
using Cloudlift.Game.Library;

namespace Cloudlift.Game.Match3;

/// Pays the moves that are left after a won level as bombs, one after the other. The request goes when all are there.
public sealed class MovesToBombsConversionSystem : BoardSystem
{
    static readonly RebuyRewardType[] Bombs = [RebuyRewardType.Plane, RebuyRewardType.Bomb, RebuyRewardType.Rocket];

    Query requests = null!, candidates = null!, marked = null!;
    float interval, untilNext;
    bool isMarked;

    protected override void Created()
    {
        RequireMainLoop();
        requests = Require<MovesToBombsComponent>();
        candidates = Find(Match.All<AccessibleComponent, FieldItemComponent, PositionComponent, ItemMovableComponent, SimpleItemComponent>()
            .None<CollectHandlerComponent, ItemDoubleClickableComponent, FreezeFieldForBolideComponent>());
        marked = Find<AccessibleComponent, ConversionMarkComponent, PositionComponent>();
    }

    protected internal override void ReadSettings() => interval = Setting(M3Setting.MovesToBombsConversionDelay, 0.2f);

    protected override void Update(float delta)
    {
        if (!isMarked)
            MarkItems(World.Get<MovesToBombsComponent>(requests.First).MovesCount);
        isMarked = true;
        untilNext -= delta;
        if (untilNext > 0)
            return;
        untilNext = interval;
        if (marked.IsEmpty)
        {
            isMarked = false;
            World.Destroy(requests);
            return;
        }
        var item = marked.First;
        foreach (var bomb in RebuyRewardHelper.BombsOf(World.Get<ConversionMarkComponent>(item).Bomb, Board.Random))
            RebuyRewardHelper.Mark(World, item, bomb);
        World.Remove<ConversionMarkComponent>(item);
        MissionStepHelper.DecMissionMoves(World);
    }

    void MarkItems(int moves)
    {
        var items = candidates.ToArray();
        Board.Random.Shuffle(items);
        for (var i = 0; i < Math.Min(moves, items.Length); i++)
            World.Add(items[i], new ConversionMarkComponent(Bombs[i % Bombs.Length]));
    }
}
