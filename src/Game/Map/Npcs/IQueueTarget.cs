namespace Cloudlift.Game.Map.Npcs;

/// Something that the player sends somebody to.
public interface IQueueTarget
{
    /// Everything else is forgotten for it.
    bool IsExclusive { get; }

    /// Both are about the same thing, so one of them is enough.
    bool IsEqual(IQueueTarget other);

    /// None when nobody can go there.
    ProlongedActionCommandBase? MovePlayerToTarget();

    /// On arrival; none when there is nothing to do.
    ProlongedActionCommandBase? StartInteraction();

    void StartAction();

    /// The end of everything, also after StartAction.
    void AbortInteraction();
}
