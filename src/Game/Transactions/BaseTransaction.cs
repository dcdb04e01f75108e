namespace Cloudlift.Game.Transactions;

/// One change of the player's state: made with its parameters, injected, checked, carried out, dropped.
public abstract class BaseTransaction
{
    protected internal abstract bool IsValid();
    protected internal abstract void ClassSpecificExecute();
}
