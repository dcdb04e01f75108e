using Cloudlift.Game.Transactions;

namespace Cloudlift.Game.Model;

/// The player's state, an object for each concern. All of them are also offered by their interfaces alone.
public interface IGameInfo
{
    IPayable Payable { get; }
    ISettings Settings { get; }
    IPlayer Player { get; }
    ISeedInfo Generator { get; }
    IMission Mission { get; }
    IAllMapObjectsGlobal AllMapObjects { get; }
    IMetaItem MetaObjects { get; }
    IChapter Chapter { get; }
    IDecor Decor { get; }
    IPuzzle Puzzle { get; }
    IEntryPoints EntryPoints { get; }
    ITransactionController TransactionController { get; }
    IQuestController QuestController { get; }
    IActionContainer ActionContainer { get; }
    IExternalCmdController ExternalCmdController { get; }
    IGameLevel GameLevel { get; }
    ICutsceneGlobal Cutscenes { get; }
    ITutorial Tutorial { get; }
    ITimeBoosters TimeBoosters { get; }
    IActionsContainerModel ActionContainerModel { get; }
    INpcStatesModel NpcStatesModel { get; }
    IGameCollections GameCollections { get; }
    IChestCollections ChestCollections { get; }
    ICraft Craft { get; }
    IGameStateModel GameState { get; }
    IEventSchedulerModel EventsScheduler { get; }
    IEventsPromoWindowsModel EventsPromoWindowsModel { get; }
    ICharactersGroupModel CharactersGroupModel { get; }
    IEpisodeBundles Bundles { get; }
    IEventsModel EventsModel { get; }
}
