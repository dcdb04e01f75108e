namespace Cloudlift.Game.Windows;

/// The platform's shop, where things cost real money. It gives the player what was bought, and only then says so.
/// Without one bound the game is offline.
public interface IStore
{
    event Action<string>? OnPurchased, OnPurchaseFailed;

    bool IsOnline { get; }

    /// As the platform writes it; empty when the product can't be bought.
    string PriceOf(string productId);

    void Buy(string productId);
}
