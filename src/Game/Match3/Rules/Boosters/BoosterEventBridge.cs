using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// A booster in the player's hand: the board uses it on the next tap or swipe, or gives it back.
public sealed class BoosterEventBridge
{
    const int FramesBeforeTaps = 3;

    readonly World world;
    readonly Entity entity;

    /// <param name="booster">from BoosterHelper</param>
    /// <param name="ended">called once, with whether it was spent</param>
    public BoosterEventBridge(Board board, ComponentType booster, Action<bool> ended)
    {
        world = board.World;
        OnDeactivateAction = ended;
        entity = world.Create(this, new BoosterActiveComponent(), new BoosterDelayComponent(FramesBeforeTaps));
        world.Add(entity, booster);
    }

    public event Action<bool>? OnDeactivateAction;

    /// The board is done with it, or the player has put it away.
    public void OnDeactivate(bool spent)
    {
        if (!world.Exists(entity))
            return;
        world.Destroy(entity);
        OnDeactivateAction?.Invoke(spent);
    }
}
