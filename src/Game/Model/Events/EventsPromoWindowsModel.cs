namespace Cloudlift.Game.Model;

public interface IEventsPromoWindowsModel
{
    /// The promotions at the start are shown once in each run of the game.
    bool InitialPromoIsShowed { get; set; }
}

public sealed class EventsPromoWindowsModel : BaseModel, IEventsPromoWindowsModel
{
    public bool InitialPromoIsShowed { get; set; }
}
