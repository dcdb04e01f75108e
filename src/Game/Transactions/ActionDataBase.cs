namespace Cloudlift.Game.Transactions;

/// Something for the map to play.
public abstract class ActionDataBase
{
}
