using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Ends the building of the level once every init flag exists.
public sealed class MainLoopInitSystem : BoardSystem
{
    bool started;

    protected override void Created() => RequireInit();

    protected override void Update(float delta)
    {
        // Systems that run later in the first frame may still register theirs.
        if (!started)
        {
            started = true;
            return;
        }
        var flags = Board.InitFlags.Types;
        foreach (var flag in flags)
            if (World.Query(Match.Of(flag)).IsEmpty)
            {
                Log.Warning($"[MATCH 3] [Init] waiting init flag {flag.Type.FullName}");
                return;
            }
        foreach (var flag in flags)
            World.Destroy(World.Query(Match.Of(flag)));
        started = false;
        Board.LifeTime.InitVisualStart();
    }
}
