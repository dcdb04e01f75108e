using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Has the ground under the sand drawn anew whenever there is more or less of it. Neighbouring heaps lie on one patch.
public sealed class SandSurfaceSystem : BoardSystem
{
    readonly HashSet<Cell> cells = [];
    Query sand = null!;
    int seen;

    // Not declared as a need: the system must also notice that the last sand is gone.
    protected override void Created() =>
        sand = World.Query(Match.All<SandEffectComponent, EffectItemComponent, PositionComponent>().None<ObstacleCollectedComponent>());

    protected override void Update(float delta)
    {
        if (seen == sand.Version)
            return;
        seen = sand.Version;
        FindCells(sand, cells);
        Board.Views.FieldEffects.CalcMesh(FieldEffectType.Sand, cells);
    }
}
