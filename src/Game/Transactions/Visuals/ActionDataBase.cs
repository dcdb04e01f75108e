namespace Cloudlift.Game.Transactions;

/// One step for the map to play: what has happened is already true in the model, now the player sees it.
/// BlocksTouch: the player can't touch the map from when this is queued until it has been played.
public abstract record ActionDataBase(VisualActionType Type, bool BlocksTouch = false)
{
    /// The transaction it comes from, or whoever else has queued it.
    public string Creator { get; set; } = "";

    /// Within a scene: the place of the design's action that led to this, for the scene's timing. Else 0.
    public int IdInParent { get; set; }
}
