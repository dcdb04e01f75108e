using System.Numerics;
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Sends berries from trays to their goal: for a hit in a colour the berry of that colour, for any other hit one at random.
/// Of each tray, one source takes one berry, however many of its cells it hits. An empty tray goes.
public sealed class TrayChangeSystem : BoardSystem
{
    /// Its source has taken a berry here already.
    struct SplitTrayProcessedComponent;

    readonly Dictionary<Cell, Entity> trayOf = [];
    Query parts = null!, trays = null!, landed = null!, hits = null!;

    protected override void Created()
    {
        RequireMainLoop();
        Require<SplitCollectComponent, SplitCollectReadyComponent>();
        // Under mist they feel nothing.
        parts = Require(Match.All<TrayPartComponent, LargeItemPartComponent, PositionComponent, AccessibleComponent>().None<ObstacleCollectBlockComponent>());
        trays = Find(Match.All<TrayCoreComponent, DoubleItemCoreComponent>().None<CollectHandlerComponent>());
        hits = Find(Match.All<SplitCollectComponent>().None<SplitTrayProcessedComponent>());
        landed = Find(Match.All<SplitCollectComponent, SplitCollectReadyComponent>().None<SplitTrayProcessedComponent>());
    }

    protected override void Update(float delta)
    {
        trayOf.Clear();
        foreach (var part in parts)
        {
            trayOf[World.Get<PositionComponent>(part).Position] = World.Get<LargeItemPartComponent>(part).Item;
            World.Remove<RainbowColourAreaCheckProcessedComponent>(part);
        }
        foreach (var entity in landed)
            if (World.Get<SplitCollectComponent>(entity) is var hit && trayOf.TryGetValue(hit.Position, out var tray))
                if (hit.DmgType == SplitDamageType.Colour)
                    // It has been taken out of the colours when the hit was made.
                    SendBerry(tray, hit.Tag);
                else
                {
                    TakeAnyBerry(tray);
                    Spend(hit.SourceId, tray);
                }
        foreach (var tray in trays)
            if (World.Get<DoubleItemCoreComponent>(tray).Colours == 0)
                World.Add(tray, new CollectHandlerComponent(CollectComponentsHelper.DefaultDelay));
    }

    void TakeAnyBerry(Entity tray)
    {
        var colours = World.Get<DoubleItemCoreComponent>(tray).Colours;
        if (colours == 0)
            return;
        var others = colours;
        for (var skip = Board.Random.Next(BitOperations.PopCount((uint)colours)); skip > 0; skip--)
            others &= others - 1;
        var berry = others & -others;
        World.Add(tray, new DoubleItemCoreComponent(colours & ~berry));
        Sounds.Invoke(M3SoundEvent.CollectPlate);
        SendBerry(tray, TrayHelper.GetTag(berry));
    }

    /// Also the hits that land later.
    void Spend(int source, Entity tray)
    {
        foreach (var hit in hits)
            if (World.Get<SplitCollectComponent>(hit) is { DmgType: SplitDamageType.Default } other && other.SourceId == source
                && trayOf.TryGetValue(other.Position, out var hitTray) && hitTray == tray)
                World.Add<SplitTrayProcessedComponent>(hit);
    }

    void SendBerry(Entity tray, VisualTags colour)
    {
        var kind = ComponentType.Of<TrayCoreComponent>();
        var from = (Board.Views[tray].ViewStrategy as ITrayView)?.HideBerry(colour) ?? World.Get<WorldPositionComponent>(tray).Value;
        Board.Views[tray].OnLayerChange(0, checkMin: true);
        Board.Flights.AddGoalBolide(new(Goals.CounterOf(Board, kind), kind, null, from, colour));
    }
}
