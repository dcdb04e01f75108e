using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Makes a bomb of every item that carries ItemSource and the target mark. The item itself is removed by whoever collects it.
public abstract class BaseSpawnSystem<TTarget> : BoardSystem where TTarget : struct
{
    /// By AfterSpawnDelaySystem's clock, which is fast: 25 steps of the rules.
    const float AfterSpawnDelay = 0.5f;

    Query targets = null!;

    protected override void Created()
    {
        RequireMainLoop();
        Require<TTarget>();
        targets = Find(Match.All<ItemSource, TTarget, PositionComponent>().None<ProcessedComponent>());
    }

    protected override void Update(float delta)
    {
        foreach (var target in targets)
        {
            var bomb = AddBomb(target);
            AdditionalActions(bomb, target);
            World.Add<ProcessedComponent>(target);
        }
    }

    /// What the kind of target adds to its bomb.
    protected virtual void AdditionalActions(Entity bomb, Entity target) { }

    Entity AddBomb(Entity target)
    {
        // A colour bomb's beam shows the new bomb itself. The items of a figure fly together first.
        var isShown = !World.Has<IsCollectedByRainbow>(target);
        if (isShown && !World.Has<FigureIndexComponent>(target))
            Board.Views[target].HideVisual();

        var tag = World.Get<ItemSource>(target).VisualTag;
        var cell = World.Get<PositionComponent>(target).Position;
        var bomb = tag == VisualTags.Rainbow
            ? Board.Factory.ConvertRainbow(tag, cell, FieldHierarchy.FieldItem)
            : Board.Factory.ConvertBombItem(tag, cell, FieldHierarchy.FieldItem, sourceId: 0);
        World.Add<SpawnDelayComponent>(bomb);
        World.Add(bomb, new AfterSpawnDelayComponent(AfterSpawnDelay));
        World.Add<AccessibleComponent>(bomb);
        if (World.Has<ABRainbowIgnoreComponent>(target))
            World.Add<ABRainbowIgnoreComponent>(bomb);

        if (isShown)
        {
            Board.Views[bomb].OnSpawn();
            Sounds.Invoke(M3SoundEvent.SpawnBonus);
        }
        else
            Board.Views[bomb].HideVisual();
        return bomb;
    }
}
