using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Library;
using Cloudlift.Game.Model;
using static Cloudlift.Game.Gui.Widgets;

namespace Cloudlift.Game.Map.Windows.Collections;

/// One of an island's two collections, as their window shows it. It stands as long as nobody turns the page:
/// what is chosen or bought changes only its own place.
public abstract class CollectionTab(int episode, CollectionItemType type, bool isPast) : Component
{
    /// Either collection fits in, so that the prize beside it stays where it is.
    public const float Width = 1040, Height = 610;

    [Inject] protected readonly IGameCollections gameCollections = null!;
    [Inject] readonly LibChapter libEpisode = null!;
    [Inject(Optional = true)] protected readonly IExplorationSoundDispatcher? sounds = null;

    /// The player wants to pay for this item.
    public event Action<int>? OnBuyCollectionEvent;

    /// The last one has just come to its place.
    public event Action? OnComplete;

    protected int Episode => episode;

    /// Its island lies behind: what is missing there can only be bought.
    protected bool IsPast => isPast;

    protected bool IsComplete => gameCollections.GetCollectionStatus(episode, type) is var (have, total) && have >= total;

    /// It is paid for: it comes now.
    public abstract void OnBout(int item);

    /// All that was still missing.
    public abstract void OnBoutRest();

    protected void TellIfComplete()
    {
        if (IsComplete)
            OnComplete?.Invoke();
    }

    protected SceneObject BuyButton(int item) =>
        Button("Buy", () => OnBuyCollectionEvent?.Invoke(item), Style.Good,
            Price(libEpisode.GetCollectionItemCost(episode, type)[Reward.EnergyId], Reward.EnergyId, 36)).Sized(150, 84);

    /// A shape is all that is known of the others, or a little more.
    internal static void Show(Picture picture, bool isThere, float hides = 1)
    {
        picture.Fill = isThere ? Color.Clear : Style.PaleInk.WithAlpha(hides);
        picture.Color = Color.White.WithAlpha(isThere ? 1 : 0.35f);
    }
}
