using Cloudlift.Engine.Scene;
using Cloudlift.Game.Map.Field;

namespace Cloudlift.Game.Map.Objects;

/// A part of a thing on the map. It hears of all that happens to its thing.
public abstract class MapObjectComponent : Component
{
    MapObjectController? mapObject;

    public MapObjectController MapObject => mapObject ??= Object.GetAbove<MapObjectController>()!;

    /// It is in this state now: to begin with, or because the model said so.
    public virtual void SetItemState(MapObjectStateParam state) { }

    /// It goes on to this state, and the player sees it happen. After it, SetItemState is told too.
    public virtual void ChangeItemState(MapObjectStateParam state) { }

    /// It is used up, but stays for the eye.
    public virtual void ObjectBecomeDecor() { }

    /// It goes, before the player's eyes; a second later it is gone.
    public virtual void DeleteObject() { }

    /// Its clouds are open, and it can be touched.
    public virtual void SetTouchColliderActive(bool isActive) { }

    /// Somebody can get to it, or no longer.
    public virtual void SetIsAvailable(bool isAvailable) { }

    /// A scene shows it with another look than its own: what hangs on it is out of sight as long.
    public virtual void SetDisguised(bool isDisguised) { }

    /// The player tapped it. One part answers: true keeps the tap from those behind.
    public virtual bool AnswersTap() => false;

    /// Something else on the screen wants it looked at.
    public virtual void OnInvokeSelection(bool navigateCamera) { }

    /// One of <see cref="MapObjectAnimations"/>.
    public virtual void Animate(string animation) { }
}

/// LogicalState is the model's, VisualState the look that the tables give it, State what that look is like.
/// StateChanged: it has just become so.
public readonly record struct MapObjectStateParam(int LogicalState, int VisualState, MapObjectState State, bool StateChanged);

/// What a thing can be seen doing.
public static class MapObjectAnimations
{
    public const string Idle = "Idle", SetState = "SetState", ChangeState = "ChangeState", DeleteObject = "DeleteObject", DropResources = "DropResources",
        EndPlayerInteraction = "EndPlayerInteractionTrigger", OnSelect = "OnSelect",
        OnObjectClick = "OnObjectClick", OnPlayerCharInteract = "OnPlayerCharInteract",
        Lock = "Lock", Unlock = "Unlock", IsLocked = "IsLocked", OnNavigation = "OnNavigation";
}
