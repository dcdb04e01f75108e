using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Whatever is being collected hurts the obstacles on its own cell and on the four beside it, unless a wall stands between.
/// Each source strikes once, and each target is hurt by one source at a time.
/// <typeparam name="TReact">carried by those who feel this kind of source</typeparam>
/// <param name="sources">who strikes, besides being collected</param>
public abstract class BaseAreaCheckSystem<TReact>(Match sources) : BoardSystem
{
    Query collected = null!, targets = null!;
    WallInfoSystem walls = null!;
    float collectDelay;

    protected override void Created()
    {
        RequireMainLoop();
        Require(Match.All<TReact, AccessibleComponent>().None<AreaCheckProcessedComponent>());
        collected = Require(sources.And<AccessibleComponent, PositionComponent, FieldItemComponent>().And<CollectQueueComponent>()
            .None<AreaCheckProcessedComponent, DelayBombTarget, ComboComponent>());
        targets = Find(Match.All<TReact, AccessibleComponent, PositionComponent, FieldItemComponent>()
            .None<CollectHandlerComponent, ObstacleCollectBlockComponent, AreaDamageDoneComponent, AreaCheckProcessedComponent>());
        walls = World.System<WallInfoSystem>();
    }

    protected internal override void ReadSettings() => collectDelay = Setting(M3Setting.BoxAreaDelay);

    protected override void Update(float delta)
    {
        foreach (var source in collected)
        {
            World.Add<AreaCheckProcessedComponent>(source);
            ProcessNear(World.Get<PositionComponent>(source).Position);
        }
    }

    void ProcessNear(Cell source)
    {
        foreach (var target in targets)
        {
            var cell = World.Get<PositionComponent>(target).Position;
            if (Cell.Distance(cell, source) > 1 || walls.WallBlocksLine(cell, source - cell))
                continue;
            World.Add(target, new CollectHandlerComponent(collectDelay));
            World.Add(target, new AreaDamageDoneComponent(collectDelay));
            World.Add<AreaCheckProcessedComponent>(target);
        }
    }
}
