using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Whatever is being collected hurts the mist or the foam on its own cell and on the four beside it.
/// Each source strikes once. An explosion that is going to clear the cell anyway hurts it only then.
/// <typeparam name="TKind">who is hurt</typeparam>
/// <param name="sources">who strikes, besides being collected</param>
public abstract class TopEffectAreaCheckSystem<TKind>(Match sources) : BoardSystem
{
    /// The source has struck.
    struct ProcessedComponent;

    Query collected = null!, targets = null!;
    float collectDelay;

    protected override void Created()
    {
        RequireMainLoop();
        targets = Require(Match.All<TKind, FieldTopEffectComponent, AccessibleComponent, PositionComponent>()
            .None<CollectHandlerComponent, ObstacleCollectBlockComponent>());
        collected = Require(sources.And<AccessibleComponent, PositionComponent, FieldItemComponent>().And<CollectQueueComponent>()
            .Any<SimpleItemComponent, BombTypeComponent, ItemSource>().None<ProcessedComponent, PlanePlacedComponent, DelayBombTarget, ComboComponent>());
    }

    protected internal override void ReadSettings() => collectDelay = Setting(M3Setting.BoxAreaDelay);

    protected override void Update(float delta)
    {
        foreach (var source in collected)
        {
            World.Add<ProcessedComponent>(source);
            var cell = World.Get<PositionComponent>(source).Position;
            foreach (var target in targets)
                if (World.Get<PositionComponent>(target).Position is var at && Cell.Distance(at, cell) <= 1
                    && !World.Has<CollectDelayComponent>(Board.Places[at]) && !IsProtected(at, cell))
                    World.Add(target, new CollectHandlerComponent(collectDelay));
        }
    }

    protected virtual bool IsProtected(Cell target, Cell source) => false;
}
