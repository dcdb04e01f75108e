namespace Cloudlift.Game.Saves;

/// Who holds the save database's transaction open.
public static class TransactionSource
{
    /// A scripted scene, from its start until the map has played it.
    public const int ActionContainer = 1;

    /// The outermost transaction of the player model, with its server command.
    public const int Transaction = 2;

    /// Tables are being replaced by another save.
    public const int Restore = 3;
}
