using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// A match that touches carpet spreads it over all its cells.
public sealed class CarpetFigureSystem : BoardSystem
{
    readonly HashSet<int> onCarpet = [];
    Query items = null!;

    protected override void Created()
    {
        RequireMainLoop();
        Require<CarpetComponent>();
        items = Require(Match.All<FieldItemComponent, FigureIndexComponent, AccessibleComponent, PositionComponent>()
            .None<FigureEffectProcessed, CarpetBlockComponent>());
    }

    protected override void Update(float delta)
    {
        onCarpet.Clear();
        foreach (var item in items)
            if (HasCarpet(item))
                onCarpet.Add(World.Get<FigureIndexComponent>(item).Value);
        foreach (var item in items)
        {
            // Carpet that comes later under a part of the figure is none of its own.
            World.Add<FigureEffectProcessed>(item);
            if (onCarpet.Contains(World.Get<FigureIndexComponent>(item).Value) && !HasCarpet(item))
                World.Add<CarpetComponent>(item);
        }
    }

    bool HasCarpet(Entity item) => Board.Places.HasCarpet(World.Get<PositionComponent>(item).Position);
}
