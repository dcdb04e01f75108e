using System.Numerics;

namespace Cloudlift.Game.Transactions;

// What the characters of the map do. NpcId is the character's text id in the design tables, such as "Mara".

public enum AnimationType { Undefined, Walk, Run }

/// Walks to a cell. RotationSpeed: none for the usual one.
public sealed record NpcMoveActionData(string NpcId, Vector2 TilePosition, float? RotationSpeed, AnimationType Animation, bool CameraFollow)
    : ActionDataBase(VisualActionType.NpcMove);

/// Stands on a cell at once.
public sealed record NpcMoveImmediateActionData(string NpcId, Vector2 TilePosition) : ActionDataBase(VisualActionType.NpcMoveImmediate);

/// Turns to an angle in degrees. Speed: none for the usual one.
public sealed record NpcRotateActionData(string NpcId, float Rotation, float? Speed) : ActionDataBase(VisualActionType.NpcRotate);

public sealed record NpcRotateImmediateActionData(string NpcId, float Rotation) : ActionDataBase(VisualActionType.NpcRotateImmediate);

/// AnimationType is the animation's name.
public sealed record NpcShowAnimationActionData(string NpcId, string AnimationType) : ActionDataBase(VisualActionType.NpcShowAnimation);

/// Begins to do something else by itself. StateId is of the design's character states.
public sealed record NpcSetStateActionData(string NpcId, string StateId) : ActionDataBase(VisualActionType.NpcSetState);

/// Others walk with the player. The map stores the new group when it plays this.
public sealed record SetGroupActionData(int GroupId) : ActionDataBase(VisualActionType.SetGroup);

/// The player's characters appear at an entry point of the current level.
public sealed record JumpToTargetActionData(string TargetUid, bool MoveCamera = true) : ActionDataBase(VisualActionType.Jump, BlocksTouch: true);
