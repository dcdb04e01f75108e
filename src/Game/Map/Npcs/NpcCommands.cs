using Cloudlift.Engine.Mathematics;
using Cloudlift.Engine.Routines;

namespace Cloudlift.Game.Map.Npcs;

/// What an NPC was told to do, and how it ended: completed, or cancelled by the next command.
public abstract class ProlongedActionCommandBase
{
    internal Routine? Routine;

    public bool IsRunning => Routine is { IsRunning: true };
    public bool IsCompleted { get; internal set; }
}

public sealed class MoveByTilePositionCommand(MapCell tilePosition) : ProlongedActionCommandBase
{
    public MapCell TilePosition => tilePosition;
}

/// "InteractionLow", "StartTalk" ...
public sealed class ShowAnimationCommand(string standardAnimationType) : ProlongedActionCommandBase
{
    public string StandardAnimationType => standardAnimationType;
}
