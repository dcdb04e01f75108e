using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Shows where planes are going to land.
public sealed class PlaneMarkSpawnSystem : BoardSystem
{
    Query requests = null!;

    protected override void Created()
    {
        RequireMainLoop();
        requests = Require<PlaneMarkTargetComponent, PositionComponent>();
    }

    protected override void Update(float delta)
    {
        foreach (var request in requests)
        {
            var mark = Board.Factory.ConvertPlaneMark(VisualTags.PlaneMark, World.Get<PositionComponent>(request).Position, FieldHierarchy.SimpleItem);
            Board.Views[mark].OnIdle();
            World.Destroy(request);
        }
    }
}
