using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Empties the board once the level has ended. The frame in between lets everybody see the end.
public sealed class ClearWorldSystem : BoardSystem
{
    Query everything = null!, templates = null!;
    bool seen;

    protected override void Created()
    {
        Require<LifeTimeComponent, LtEndComponent>();
        everything = Find(Match.Everything);
        templates = Find<Template>();
    }

    protected override void Update(float delta)
    {
        if (!seen)
        {
            seen = true;
            return;
        }
        World.System<TouchControlSystem>().InputEnabled = false;
        World.Destroy(everything);
        World.Destroy(templates);
    }
}
