using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Two bombs swapped with each other do something bigger together. Each combo is a system of its own that says what;
/// the first one in running order that knows the pair takes it.
/// <typeparam name="TOne">what one of the two bombs is, whichever was dragged; of two equal ones, the dragged one is the first</typeparam>
/// <typeparam name="TAnother">what the other one is</typeparam>
public abstract class ComboBase<TOne, TAnother> : BoardSystem
{
    /// <param name="Dragged">one of the two</param>
    /// <param name="Cell">where the dragged bomb has moved to, and the other one stood</param>
    /// <param name="HasCarpet">one of the two stood on carpet</param>
    protected readonly record struct Pair(Entity One, Entity Another, Entity Dragged, Cell Cell, bool HasCarpet);

    Query ones = null!, others = null!, callbacks = null!;

    protected SplitDamageDisposeSystem SplitDamage { get; private set; } = null!;

    /// The kinds go from the bombs, so that they don't go off on their own as well.
    protected virtual bool CleansSources => true;

    protected override void Created()
    {
        RequireMainLoop();
        SplitDamage = World.System<SplitDamageDisposeSystem>();
        callbacks = Require<M3VisualCallbackComponent>();
        var swapped = Match.All<SwipeToComponent, PositionComponent>().None<CollectHandlerComponent>();
        ones = Require(swapped.And<TOne>());
        others = typeof(TOne) == typeof(TAnother) ? ones : Require(swapped.And<TAnother>().None<TOne>());
    }

    protected override void Update(float delta)
    {
        foreach (var entity in callbacks)
        {
            var (step, dragged, _) = World.Get<M3VisualCallbackComponent>(entity);
            if (step != AnimationCallbacks.SwipeTargetEnter || !World.TryGet<SwipeToComponent>(dragged, out var swipe))
                continue;
            if (ones.Contains(dragged) && others.Contains(swipe.Pair))
                Make(dragged, swipe.Pair, dragged, swipe);
            else if (ones.Contains(swipe.Pair) && others.Contains(dragged))
                Make(swipe.Pair, dragged, dragged, swipe);
        }
    }

    /// What the two do. They look like one afterwards; whoever should leave the board needs a collect request.
    protected abstract void CreateCombo(in Pair pair);

    void Make(Entity one, Entity another, Entity dragged, in SwipeToComponent swipe)
    {
        Use(one);
        Use(another);
        CreateCombo(new Pair(one, another, dragged, swipe.TargetPosition,
            Board.Places.HasCarpet(swipe.StartPosition) || Board.Places.HasCarpet(swipe.TargetPosition)));
        Board.Views[dragged].OnCombo();
        Board.Views[dragged == one ? another : one].HideVisual();
        // Counted as a collected item of its own kind.
        World.Create(new AnalyticIdComponent(M3AnalyticsId.Combo), new CollectQueueComponent());
        if (!CleansSources)
            return;
        AfterUpdate.Remove<TOne>(one);
        AfterUpdate.Remove<TAnother>(another);
    }

    void Use(Entity bomb)
    {
        World.Add<ComboComponent>(bomb);
        if (!World.Has<ABPlayerUsedComponent>(bomb))
            World.Add(bomb, new ABPlayerUsedComponent(World.Get<BombTypeComponent>(bomb).Kind));
    }


    // ---- For the combos

    protected void Collect(in Pair pair, CollectHandlerComponent request)
    {
        World.Add(pair.One, request);
        World.Add(pair.Another, request);
    }

    /// Rockets that leave from a cell, which may lie beside the board, both ways along the direction.
    protected void CreateBolides(Cell from, Cell direction, float delay, int source, bool hasCarpet)
    {
        var spawner = World.Create(new RocketBulletSpawner(direction, Board.Positions.GetCellCenterPosition(from, 0), delay, source));
        if (hasCarpet)
            World.Add<CarpetComponent>(spawner);
    }
}
