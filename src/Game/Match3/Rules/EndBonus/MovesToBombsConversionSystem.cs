using Cloudlift.Engine.Entities;
using Cloudlift.Game.Library;

namespace Cloudlift.Game.Match3;

/// Pays the moves that are left after a won level as bombs. One move after the other leaves its counter, faster and faster,
/// and is a bomb where it lands. The request goes when all are there.
public sealed class MovesToBombsConversionSystem : BoardSystem
{
    /// Each follows a little sooner than the one before, down to this many seconds.
    const float Quickening = 0.9f, Quickest = 0.06f;

    static readonly RebuyRewardType[] Bombs = [RebuyRewardType.Plane, RebuyRewardType.Bomb, RebuyRewardType.Rocket];

    readonly Queue<Entity> chosen = [];
    readonly List<(BolideFlight Flight, Entity Item, VisualTags Bomb)> underway = [];
    Query requests = null!, candidates = null!, others = null!, landed = null!;
    float interval, pace, untilNext;
    int sent;
    bool isMarked;

    /// Have left the counter, and are no bombs yet.
    public int MovesUnderway => underway.Count + landed.Count;

    protected override void Created()
    {
        RequireMainLoop();
        requests = Require<MovesToBombsComponent>();
        candidates = Find(RebuyRewardHelper.Replaceable);
        others = Find(RebuyRewardHelper.Replaceable.None<ConversionMarkComponent>());
        landed = Find(Match.All<BombRewardTargetComponent>().None<ProcessedComponent>());
    }

    protected internal override void ReadSettings() => interval = Setting(M3Setting.MovesToBombsConversionDelay, 0.2f);

    protected override void Update(float delta)
    {
        if (!isMarked)
            MarkItems(World.Get<MovesToBombsComponent>(requests.First).MovesCount);
        isMarked = true;
        for (var i = underway.Count - 1; i >= 0; i--)
            if (underway[i].Flight.IsLanding)
                Land(i);
        untilNext -= delta;
        if (untilNext > 0)
            return;
        if (chosen.TryDequeue(out var item))
            Send(item);
        else if (underway.Count == 0)
        {
            isMarked = false;
            World.Destroy(requests);
        }
    }

    void MarkItems(int moves)
    {
        (pace, sent) = (interval, 0);
        var items = candidates.ToArray();
        Board.Random.Shuffle(items);
        foreach (var item in items.AsSpan(0, Math.Min(moves, items.Length)))
        {
            World.Add<ConversionMarkComponent>(item);
            chosen.Enqueue(item);
        }
    }

    void Send(Entity item)
    {
        untilNext = pace;
        pace = Math.Max(Quickest, pace * Quickening);
        item = Keep(item);
        if (item.IsNull)
            return;
        MissionStepHelper.DecMissionMoves(World);
        foreach (var bomb in RebuyRewardHelper.BombsOf(Bombs[sent++ % Bombs.Length], Board.Random))
            underway.Add((Board.Flights.CreateMove(World.Get<PositionComponent>(item).Position, bomb), item, bomb));
    }

    void Land(int index)
    {
        var (_, meant, bomb) = underway[index];
        underway.RemoveAt(index);
        var item = Keep(meant);
        World.Remove<ConversionMarkComponent>(item);
        if (!item.IsNull)
            RebuyRewardHelper.Mark(World, item, bomb);
    }

    /// Something may have taken the item meanwhile: then any other will do.
    Entity Keep(Entity item)
    {
        if (candidates.Contains(item))
            return item;
        var other = others.First;
        World.Add<ConversionMarkComponent>(other);
        return other;
    }
}
