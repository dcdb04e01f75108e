using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// A hit takes one layer of an obstacle; with the last one the obstacle goes. Each kind has a system of its own, since their order matters.
/// <typeparam name="TKind">the obstacle's kind component</typeparam>
public class ObstacleBaseCollectSystem<TKind> : BoardSystem
{
    Query obstacles = null!, movable = null!;

    /// About to lose a layer.
    protected Query Hit { get; private set; } = null!;

    protected override void Created()
    {
        RequireMainLoop();
        Require<TKind, LayerComponent, CollectHandlerComponent>();
        obstacles = Find<TKind, LayerComponent>();
        Hit = Find(Match.All<TKind, LayerComponent, ReadyToCollectComponent>()
            .None<NeedItemChangeComponent, ObstacleCollectedComponent, SwipeToComponent>()
            .None<ObstacleCollectBlockComponent, SplitCollectTargetComponent>());
        movable = Find(Match.All<ItemMovableComponent, PositionComponent>().None<CollectHandlerComponent, ItemReadyForMatchingComponent>());
    }

    protected override void Update(float delta) => ProcessObstacleCollect();

    /// True when any obstacle of the kind has taken a hit.
    protected bool ProcessObstacleCollect()
    {
        foreach (var obstacle in obstacles)
            RemoveCarpet(obstacle, World.Get<LayerComponent>(obstacle).Value);
        var any = !Hit.IsEmpty;
        foreach (var obstacle in Hit)
            Collect(obstacle);
        return any;
    }

    /// Lets the kind say when carpet gets under it; asked for every obstacle in every update.
    protected virtual void RemoveCarpet(Entity obstacle, int layer) { }

    /// The last layer is gone.
    protected virtual void OnCollected(Entity obstacle) { }

    void Collect(Entity obstacle)
    {
        var layer = --World.Get<LayerComponent>(obstacle).Value;
        if (World.Remove<IsCollectedByRainbow>(obstacle))
            World.Remove<ItemAnimated>(obstacle);
        if (layer == 0)
        {
            // It stays ready to be collected, and leaves the board from the next frame on like any item.
            World.Add<ObstacleCollectedComponent>(obstacle);
            SetItemsOnSamePositionMovable(obstacle);
            OnCollected(obstacle);
            return;
        }
        World.Add<NeedItemChangeComponent>(obstacle);
        World.Add(obstacle, Board.CollectDelays.CollectCooldownDefault);
        World.Remove<ReadyToCollectComponent>(obstacle);
        World.Remove<AreaCheckProcessedComponent>(obstacle);
        Board.Views[obstacle].OnLayerChange(layer, checkMin: true);
    }

    /// What moves again may find a match.
    void SetItemsOnSamePositionMovable(Entity obstacle)
    {
        if (!World.TryGet<PositionComponent>(obstacle, out var place))
            return;
        foreach (var item in movable)
            if (World.Get<PositionComponent>(item) == place)
                World.Add<ItemReadyForMatchingComponent>(item);
    }
}
