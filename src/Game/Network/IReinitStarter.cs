namespace Cloudlift.Game.Network;

/// Puts the server's state of the game in the place of the player's, and begins anew with it.
public interface IReinitStarter
{
    /// False when that can't be done again: the game goes on with the state it has.
    bool StartUpdateFromServer();
}
