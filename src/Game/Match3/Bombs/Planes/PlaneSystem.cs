using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// A plane that is collected explodes where it stands and takes off with a bomb for a target of its own.
public sealed class PlaneSystem : BoardSystem
{
    Query planes = null!;

    protected override void Created()
    {
        RequireMainLoop();
        planes = Require(Match.All<PositionComponent, PlaneComponent, ItemCollectableComponent, CollectQueueComponent>()
            .None<PlaneExplodedComponent, PlaneComboExplodedComponent>());
    }

    protected override void Update(float delta)
    {
        foreach (var item in planes)
        {
            // The cells around it are hit in this frame.
            World.Remove<PlaneComponent>(item);
            World.Add<PlaneExplodedComponent>(item);
            Board.Views[item].HideVisual();
            var cell = World.Get<PositionComponent>(item).Position;
            PlaneHelper.BolideIniter(Board, cell, VisualTags.PointBomb, Board.Places.HasCarpet(cell));
        }
    }
}
