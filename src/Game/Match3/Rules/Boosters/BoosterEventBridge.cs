using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// A booster in the player's hand: made by the booster panel, found on the board by the booster's kind.
public sealed class BoosterEventBridge
{
    const int FramesBeforeTaps = 3;

    /// <param name="booster">BoosterMiniHammer-, BoosterHammer- or BoosterGlovesComponent</param>
    /// <param name="ended">called with whether it was spent</param>
    public BoosterEventBridge(Board board, ComponentType booster, Action<bool> ended)
    {
        OnDeactivateAction = ended;
        var entity = board.World.Create(this, new BoosterActiveComponent(), new BoosterDelayComponent(FramesBeforeTaps));
        board.World.Add(entity, booster);
    }

    public event Action<bool>? OnDeactivateAction;

    /// The board is done with it.
    public void OnDeactivate(bool spent) => OnDeactivateAction?.Invoke(spent);
}
