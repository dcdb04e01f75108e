using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Game.Map.Objects;

/// What one hears of a thing: all the time in this state, when the state changes, and when somebody works on it.
public sealed class MapObjectStateSoundController : MapObjectComponent
{
    [Inject] readonly IExplorationSoundDispatcher soundDispatcher = null!;

    ExplorationContinuesSoundController? continuesSound;
    string? stateSound;
    int look = -1;
    bool isOpen;

    public override void SetItemState(MapObjectStateParam state)
    {
        stateSound = state.State.StateSound;
        PlayStateSound();
        if (state.StateChanged)
            ChangeItemState(state);
        look = state.VisualState;
    }

    /// The story knows more states than one sees: where nothing changes before the player's eyes, nothing is heard.
    public override void ChangeItemState(MapObjectStateParam state)
    {
        if (state.VisualState != look)
            soundDispatcher.FireOnceEvent(state.State.ChangeStateSound);
    }

    public override void DeleteObject() => soundDispatcher.FireOnceEvent(MapObject.State.ChangeStateSound);

    /// Nothing is heard from under the clouds.
    public override void SetTouchColliderActive(bool isActive)
    {
        isOpen |= isActive;
        PlayStateSound();
    }

    public override void Animate(string animation)
    {
        if (animation == MapObjectAnimations.OnPlayerCharInteract)
            soundDispatcher.FireOnceEvent(MapObject.State.InteractItemSound);
    }

    protected override void Created() => MapObject.OnUseItemEvent += () => soundDispatcher.FireOnceEvent(MapObject.State.UseItemSound);

    void PlayStateSound()
    {
        var asset = isOpen ? soundDispatcher.FindContinues(stateSound) : null;
        if (asset != null && continuesSound is null)
            Object.Add(new SceneObject("Sound", continuesSound = new()));
        continuesSound?.SetSoundAsset(asset);
    }
}
