using System.Numerics;
using Cloudlift.Engine.Mathematics;
using Cloudlift.Game.Library;

namespace Cloudlift.Game.Transactions;

/// The camera looks at something: the object TargetLibId when given, else a cell, else a point. Time in seconds, 0 jumps there.
/// OverrideUserZoom: afterwards the zoom stays as it is, instead of going back to what the player had chosen.
public sealed record CameraNavigationActionData(
    float? Zoom = null, MapCell? TilePosition = null, bool OverrideUserZoom = false, float? Time = null, Vector3? Position = null, int? TargetLibId = null)
    : ActionDataBase(VisualActionType.CameraNavigation, BlocksTouch: true);

/// Time in seconds.
public sealed record CameraShakeActionData(CameraShakeActionData.Power ShakePower, float Time) : ActionDataBase(VisualActionType.CameraShake, BlocksTouch: true)
{
    public enum Power { Low, Medium, High }
}

/// The camera looks for whatever would meet the requirements: a map object, a level, an item. From the quest panel it leaves
/// the player free to touch.
public sealed record AutoNavigateActionData(Requirements Requirements, bool ShowPrice = false, bool IsFromPanel = false)
    : ActionDataBase(IsFromPanel ? VisualActionType.QuestPanelAutoNavigate : VisualActionType.QuestAutoNavigate, BlocksTouch: !IsFromPanel);

/// StartDelay in seconds.
public sealed record NavigateToPlayerActionData(float StartDelay) : ActionDataBase(VisualActionType.NavigateToPlayer);

/// Back to the zoom that the player has chosen, or to another one that they are left with for now.
public sealed record UserZoomResetActionData(float? Zoom = null) : ActionDataBase(VisualActionType.UserZoomReset, BlocksTouch: true)
{
    /// Another one, while it still waits in the queue.
    public float? Zoom { get; set; } = Zoom;
}

/// A way is drawn to the map object with this number.
public sealed record ShowRouteActionData(int ItemId) : ActionDataBase(VisualActionType.ShowRoute);

/// AutoNavigate: the camera goes there too.
public sealed record ShowQuestRouteActionData(int QuestId, bool AutoNavigate) : ActionDataBase(VisualActionType.ShowQuestRoute);

/// TargetPoint in the world.
public sealed record ShowPointRouteActionData(Vector3 TargetPoint) : ActionDataBase(VisualActionType.ShowPointRoute);
