using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// What is collected on carpet takes it along: into the explosion, if it is a bomb.
public sealed class TakeCarpetFromPlaceSystem : BoardSystem
{
    Query items = null!;

    protected override void Created()
    {
        RequireMainLoop();
        Require<CarpetComponent>();
        items = Require(Match.All<FieldItemComponent, PositionComponent, CollectHandlerComponent>()
            .None<CarpetComponent, CarpetBlockComponent, CarpetBlockerComponent>());
    }

    protected override void Update(float delta)
    {
        foreach (var item in items)
            if (Board.Places.HasCarpet(World.Get<PositionComponent>(item).Position))
                World.Add<CarpetComponent>(item);
    }
}
