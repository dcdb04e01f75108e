using System.Numerics;
using Cloudlift.Engine.Mathematics;
using Cloudlift.Game.Map.Field;
using Cloudlift.Game.Transactions;

namespace Cloudlift.Game.Map.Npcs;

/// Whose word counts. A more important one interrupts what a less important one has begun; the other way round it is refused.
public enum NpcLayer
{
    /// What they do by themselves.
    Background,

    /// What the player wants.
    User,

    /// What the story wants.
    Important,
}

/// What an NPC is told to do, and how it ended: completed, or cancelled by the next command.
public abstract class ProlongedActionCommandBase
{
    public bool IsRunning { get; internal set; }
    public bool IsCompleted { get; internal set; }
}

public abstract class MoveCommandBase : ProlongedActionCommandBase
{
    /// Degrees a second, while turning to where the way leads.
    public float RotationSpeed { get; init; } = NpcVisual.DefaultRotationSpeed;

    /// Undefined: as the way is long.
    public AnimationType AnimationType { get; init; }

    /// Seconds that pass before the first step.
    public float DelayBeforeStart { get; init; }
}

/// To a place on the map. Where no way leads, the NPC is there at once.
public sealed class MoveByTilePositionCommand(Vector2 place) : MoveCommandBase
{
    public MoveByTilePositionCommand(MapCell tilePosition) : this(ExplorationTilePosition.CellCenterToWorld(tilePosition)) { }

    public Vector2 Place => place;

    /// They walk the whole way, also where nobody sees them.
    public bool SimpleMode { get; init; }
    public MapCell TilePosition => ExplorationTilePosition.WorldToCell(place);
}

/// Along these cells. Somebody who stands elsewhere begins at the first one.
public sealed class MoveByPathCommand(IReadOnlyList<MapCell> path) : MoveCommandBase
{
    public IReadOnlyList<MapCell> Path => path;
}

/// Degrees as everywhere: 0 looks to the right, 90 away from the eye.
public sealed class RotateByYCommand(float finalRotation, float speed = NpcVisual.DefaultRotationSpeed) : ProlongedActionCommandBase
{
    public float FinalRotation => finalRotation;
    public float Speed => speed;
}

/// Goes wherever they go, a hand on their sleeve, until something else is to be done.
public sealed class HoldOnCommand(NpcVisual whom) : ProlongedActionCommandBase
{
    public NpcVisual Whom => whom;
}

/// One of the <see cref="StandardAnimations"/>. Those that loop go on until the next command.
public class ShowAnimationCommand(string standardAnimationType) : ProlongedActionCommandBase
{
    public string StandardAnimationType => standardAnimationType;
}

/// The same, looking at something.
public sealed class ShowAnimationAndRotateToCommand(string standardAnimationType, Vector2 worldPosition) : ShowAnimationCommand(standardAnimationType)
{
    public Vector2 WorldPosition => worldPosition;
    public float RotationSpeed { get; init; } = NpcVisual.DefaultRotationSpeed;
}

/// There was nothing to do: it is completed from the start.
public sealed class AlreadyThereCommand : ProlongedActionCommandBase
{
    public AlreadyThereCommand() => IsCompleted = true;
}
