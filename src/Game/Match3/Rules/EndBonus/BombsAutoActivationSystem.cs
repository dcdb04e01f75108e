using Cloudlift.Engine.Entities;
using static Cloudlift.Engine.Entities.ComponentType;

namespace Cloudlift.Game.Match3;

/// Sets off every bomb after a won level: those that were there in a fixed order, then what they have left behind.
/// The request goes when no bomb is left and the board rests, or at last only falls.
public sealed class BombsAutoActivationSystem : BoardSystem
{
    /// Each step follows a little sooner than the one before, down to this many seconds.
    const float Quickening = 0.88f, Quickest = 0.08f;

    /// After the first wave pieces that line up by themselves leave new bombs for so many seconds.
    const float MoreBombs = 2;

    /// The last explosion is looked at for so long.
    const float Afterglow = 0.6f;

    /// How long a new bomb is looked at, counted in frames that do something.
    const float NewBombDelay = 0.05f;

    /// The planes together, all others one after the other.
    static readonly (ComponentType Kind, bool IsSequential)[] ActivationRule =
    [
        (Of<PlaneComponent>(), false), (Of<Bomb5ItemComponent>(), true), (Of<VRocketComponent>(), true),
        (Of<HRocketComponent>(), true), (Of<RainbowBombComponent>(), true),
    ];

    Query requests = null!, bombs = null!, firstWave = null!, left = null!, flyingPlanes = null!, idle = null!;
    float interval, pace, untilNext, sinceFirstWave, sinceLastBomb;
    bool isFirstWaveMarked;
    int rule;

    protected override void Created()
    {
        RequireMainLoop();
        requests = Require<BombAutoActivationComponent>();
        var onBoard = Match.All<AccessibleComponent, BombTypeComponent, FieldItemComponent, PositionComponent>();
        bombs = Find(onBoard);
        // A gift that flies to a bomb comes first.
        firstWave = Find(onBoard.And<FirstWaveBombComponent>().None<CollectHandlerComponent, FreezeFieldForBolideComponent>());
        // What a cover had hidden from the first wave too.
        left = Find(onBoard.None<ItemSimpleMovingComponent, CollectHandlerComponent, FreezeFieldForBolideComponent>());
        flyingPlanes = Find<FlyPlaneComponent>();
        idle = Find<IdleComponent>();
    }

    protected internal override void ReadSettings() => interval = Setting(M3Setting.CascadeBombActivationDelay, 0.3f);

    protected override void Update(float delta)
    {
        untilNext -= delta;
        var isLast = rule == ActivationRule.Length && (sinceFirstWave += delta) > MoreBombs;
        if (isLast)
            World.Add<LastBombsComponent>(requests.First);
        sinceLastBomb = bombs.IsEmpty && flyingPlanes.IsEmpty ? sinceLastBomb + delta : 0;
        if (untilNext > 0)
            return;
        if (!isFirstWaveMarked)
        {
            (isFirstWaveMarked, pace, sinceFirstWave) = (true, interval, 0);
            foreach (var bomb in bombs)
                World.Add<FirstWaveBombComponent>(bomb);
        }
        else if (rule < ActivationRule.Length)
            ActivateFirstWave();
        else if (!bombs.IsEmpty)
            ActivateLeft(delta);
        else if (!idle.IsEmpty || isLast && sinceLastBomb > Afterglow)
        {
            (isFirstWaveMarked, rule) = (false, 0);
            World.Destroy(requests);
        }
        untilNext = pace;
    }

    void ActivateFirstWave()
    {
        if (!flyingPlanes.IsEmpty)
            return;
        for (; rule < ActivationRule.Length; rule++)
        {
            var (kind, isSequential) = ActivationRule[rule];
            var hasActivated = false;
            foreach (var bomb in firstWave)
            {
                if (!World.Has(bomb, kind) || hasActivated && isSequential)
                    continue;
                World.Add(bomb, new CollectHandlerComponent());
                hasActivated = true;
            }
            if (!hasActivated)
                continue;
            Quicken();
            return;
        }
    }

    void Quicken() => pace = Math.Max(Quickest, pace * Quickening);

    void ActivateLeft(float delta)
    {
        Quicken();
        foreach (var bomb in left)
            if (!World.TryGet<BombDelayedActivationComponent>(bomb, out var wait))
                World.Add(bomb, new BombDelayedActivationComponent(NewBombDelay));
            else if (wait.Delay > delta)
                World.Add(bomb, new BombDelayedActivationComponent(wait.Delay - delta));
            else
            {
                World.Remove<BombDelayedActivationComponent>(bomb);
                World.Add(bomb, new CollectHandlerComponent());
            }
    }
}
