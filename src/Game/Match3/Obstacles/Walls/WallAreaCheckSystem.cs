/*
 * Hurts walls by giving them a collect request with the delay from the settings. An update first
 * looks for a blast of two colour bombs, which hurts all reachable walls and ends the update.
 * Otherwise the explosions are taken by their areas, and then the matched items, each of which is
 * marked so that it strikes once.
 */
using Cloudlift.Engine.Entities;
using static Cloudlift.Engine.Entities.ComponentType;

namespace Cloudlift.Game.Match3;

/// Matches hurt the walls at their edges, explosions those that lie within them, and two colour bombs all at once.
public sealed class WallAreaCheckSystem : BoardSystem
{
    /// <summary>
    /// Shared with WallBolideSystem, so both pass over the same walls. A wall with a request no
    /// longer matches, and so is not hurt again while it has one.
    /// </summary>
    internal static readonly Match Reachable = Match.All<WallComponent, PositionComponent, AccessibleComponent>()
        .None<CollectHandlerComponent, WallBlockComponent>();

    (BombArea Area, Query Records)[] explosions = [];
    Query reachable = null!, matched = null!, wholeBoard = null!;
    CollectHandlerComponent request;

    protected override void Created()
    {
        RequireMainLoop();
        reachable = Require(Reachable);
        matched = Find(Match.All<PositionComponent, FieldItemComponent, CollectQueueComponent>().Any<IsFigureComponent, IsCollectedByRainbow>()
            .None<EffectItemComponent, DelayBombTarget, ComboComponent, WallMatchProcessedComponent>());
        wholeBoard = Find<ExplosionComponent, RainbowComboBombComponent>();
        // One query for each kind of bomb, paired with its area. The mini hammer is appended here
        // and uses the area of the plane.
        explosions = [.. BombAreaHelper.CaseDictionary.Append((Kind: Of<MiniHammerBombComponent>(), Area: BombAreaHelper.PlaneArea))
            .Select(explosion => (explosion.Area, Find(Match.All<PositionComponent, ExplosionComponent>().And(explosion.Kind))))];
    }

    protected internal override void ReadSettings() => request = new(Setting(M3Setting.BoxAreaDelay));

    protected override void Update(float delta)
    {
        if (!wholeBoard.IsEmpty)
        {
            foreach (var wall in reachable)
                World.Add(wall, request);
            // Matched items stay unmarked on this path, so those still queued at the next update
            // can strike then.
            return;
        }
        foreach (var (area, records) in explosions)
            foreach (var record in records)
                Explode(area, World.Get<PositionComponent>(record).Position);
        foreach (var item in matched)
        {
            HurtAround(World.Get<PositionComponent>(item).Position);
            World.Add<WallMatchProcessedComponent>(item);
        }
    }

    void Explode(BombArea area, Cell centre)
    {
        // Both cells beside the wall must lie in the area. If it reaches as far as column 2, a
        // wall between columns 2 and 3 stays whole.
        foreach (var wall in reachable)
            if (WallsHelper.GetNeighbors(World.Get<WallComponent>(wall)) is var (a, b) && area.Contains(centre, a) && area.Contains(centre, b))
                World.Add(wall, request);
    }

    void HurtAround(Cell cell)
    {
        foreach (var wall in reachable)
            if (WallInfoSystem.WallDamagedByMatching(World.Get<WallComponent>(wall), cell))
                World.Add(wall, request);
    }
}
