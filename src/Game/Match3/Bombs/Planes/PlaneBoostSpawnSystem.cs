using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// With the plane booster, every plane that explodes starts one more, also in a combo.
public sealed class PlaneBoostSpawnSystem : BoardSystem
{
    Query exploded = null!;

    protected override void Created()
    {
        RequireMainLoop();
        Require<PlaneBoosterComponent>();
        exploded = Require(Match.All<PositionComponent, FieldItemComponent>().Any<PlaneExplodedComponent, PlaneComboExplodedComponent>()
            .None<PlaneBoostProcessedComponent>());
    }

    protected override void Update(float delta)
    {
        foreach (var item in exploded)
        {
            World.Add<PlaneBoostProcessedComponent>(item);
            var cell = World.Get<PositionComponent>(item).Position;
            PlaneHelper.BolideIniter(Board, cell, VisualTags.PointBomb, Board.Places.HasCarpet(cell), isHeard: false);
        }
    }
}
