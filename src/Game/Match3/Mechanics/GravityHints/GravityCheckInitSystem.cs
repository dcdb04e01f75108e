using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Finds out once whether anything in this level falls another way than down.
public sealed class GravityCheckInitSystem : BoardSystem
{
    Query places = null!;

    protected override void Created()
    {
        RequireMainLoop();
        places = Find<FieldPlaceComponent, GravityComponent>();
    }

    protected override void Update(float delta)
    {
        Enabled = false;
        foreach (var place in places)
            if (World.Get<GravityComponent>(place).Direction != Cell.Down)
            {
                World.Create(new GravityLevelComponent());
                return;
            }
    }
}
