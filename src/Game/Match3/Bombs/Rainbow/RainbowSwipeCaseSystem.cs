using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// A colour bomb swapped with a colour takes all items of that colour.
public sealed class RainbowSwipeCaseSystem : BoardSystem
{
    // The beam sets the real time as soon as it knows how long it takes.
    static readonly CollectHandlerComponent UntilTheBeam = new(0.5f);

    Query bombs = null!, targets = null!;

    protected override void Created()
    {
        RequireMainLoop();
        Require<SwipeToComponent, SimpleItemComponent>();
        bombs = Require(Match.All<SwipeToComponent, RainbowBombComponent>().None<CollectHandlerComponent, RainbowMarkComponent>());
        targets = Find(Match.All<AccessibleComponent, FieldItemComponent, ItemMatchingComponent, PositionComponent>()
            .None<CollectHandlerComponent, SwipeToComponent, AfterSpawnDelayComponent, RainbowMarkComponent>()
            .None<RainbowMarkBombComponent, FigureIndexComponent, RainbowBlockComponent>());
    }

    protected override void Update(float delta)
    {
        foreach (var bomb in bombs)
        {
            var swipe = World.Get<SwipeToComponent>(bomb);
            if (swipe.Phase == SwipePhase.TargetReached && World.TryGet<SimpleItemComponent>(swipe.Pair, out var partner))
                Activate(bomb, swipe, (VisualTags)partner.TagInt);
        }
    }

    void Activate(Entity bomb, in SwipeToComponent swipe, VisualTags tag)
    {
        var hasCarpet = Board.Places.HasCarpet(swipe.StartPosition) || Board.Places.HasCarpet(swipe.TargetPosition) || World.Has<CarpetComponent>(bomb);
        var mark = new RainbowMarkComponent(World.Get<RainbowBombComponent>(bomb).Id, hasCarpet);

        // A partner that has just found a match goes with that, and alone is no reason for a beam.
        World.Add(swipe.Pair, mark);
        var count = World.Has<FigureIndexComponent>(swipe.Pair) ? 0 : 1;
        // Also chains and ice over items of the colour.
        var colour = Board.Kinds.Of(tag).Type!;
        foreach (var item in targets)
            if (World.Has(item, colour))
            {
                World.Add(item, mark);
                if (hasCarpet)
                    World.Add<CarpetComponent>(item);
                count++;
            }

        World.Add(bomb, UntilTheBeam);
        World.Remove<RainbowBombComponent>(bomb);
        World.Add<RainbowNeedUpdateComponent>(bomb);
        if (count > 0)
            World.Create(new RainbowAnimationStartComponent(
                Board.Positions.GetCellCenterPosition(swipe.TargetPosition, 0), IsCombo: false, tag, mark.Id));
    }

}
