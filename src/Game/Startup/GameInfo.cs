using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Injection;
using Cloudlift.Game.Model;
using Cloudlift.Game.Saves;
using Cloudlift.Game.Transactions;

namespace Cloudlift.Game.Startup;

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

/// Owns the model objects. A new kind of state is a class like Map/EntryPoints.cs and a line in the constructor.
public sealed class GameInfo : IGameInfo
{
    readonly List<BaseModel> models = [];

    public GameInfo(Storage storage)
    {
        Payable = Add(new Payable(storage));
        Settings = Add(new Settings());
        Player = Add(new Player(storage));
        Generator = Add(new StorableGenerator(storage));
        Mission = Add(new Mission(storage));
        AllMapObjects = Add(new AllMapObjectContainers(storage));
        MetaObjects = Add(new MetaObjectContainer(storage));
        Chapter = Add(new Chapter(storage));
        Decor = Add(new Decor());
        Puzzle = Add(new Puzzle(storage));
        GameLevel = Add(new GameLevel(storage));
        Cutscenes = Add(new CutsceneModel(storage));
        EntryPoints = Add(new EntryPoints(storage));
        TransactionController = Add(new TransactionController(storage));
        QuestController = Add(new QuestController(storage));
        Add(new QuestSteps());
        ActionContainer = Add(new ActionContainer(storage));
        Add(new CommandStorage(storage));
        ExternalCmdController = Add(new ExternalCmdController());
        Tutorial = Add(new Tutorial(storage));
        TimeBoosters = Add(new TimeBoosters(storage));
        ActionContainerModel = Add(new ActionsContainerModel(storage));
        NpcStatesModel = Add(new NpcStatesModel(storage));
        GameCollections = Add(new GameCollections(storage));
        ChestCollections = Add(new ChestCollections(storage));
        Craft = Add(new CraftModel(storage));
        GameState = Add(new GameStateModel(storage));
        EventsScheduler = Add(new EventSchedulerModel());
        EventsPromoWindowsModel = Add(new EventsPromoWindowsModel());
        CharactersGroupModel = Add(new CharactersGroupModel(storage));
        Bundles = Add(new Bundles(storage));
        EventsModel = Add(new EventsModel(storage));
    }

    T Add<T>(T model) where T : BaseModel
    {
        models.Add(model);
        return model;
    }

    public IPayable Payable { get; }
    public ISettings Settings { get; }
    public IPlayer Player { get; }
    public ISeedInfo Generator { get; }
    public IMission Mission { get; }
    public IAllMapObjectsGlobal AllMapObjects { get; }
    public IMetaItem MetaObjects { get; }
    public IChapter Chapter { get; }
    public IDecor Decor { get; }
    public IPuzzle Puzzle { get; }
    public IEntryPoints EntryPoints { get; }
    public ITransactionController TransactionController { get; }
    public IQuestController QuestController { get; }
    public IActionContainer ActionContainer { get; }
    public IExternalCmdController ExternalCmdController { get; }
    public IGameLevel GameLevel { get; }
    public ICutsceneGlobal Cutscenes { get; }
    public ITutorial Tutorial { get; }
    public ITimeBoosters TimeBoosters { get; }
    public IActionsContainerModel ActionContainerModel { get; }
    public INpcStatesModel NpcStatesModel { get; }
    public IGameCollections GameCollections { get; }
    public IChestCollections ChestCollections { get; }
    public ICraft Craft { get; }
    public IGameStateModel GameState { get; }
    public IEventSchedulerModel EventsScheduler { get; }
    public IEventsPromoWindowsModel EventsPromoWindowsModel { get; }
    public ICharactersGroupModel CharactersGroupModel { get; }
    public IEpisodeBundles Bundles { get; }
    public IEventsModel EventsModel { get; }

    /// Everything that can be read and changed, under its interfaces. Cut-scenes are only looked at, through IGameInfo.
    public void Bind(Container container)
    {
        container.Bind<IGameInfo>(this);
        foreach (var model in models)
            if (model is not CutsceneModel)
                container.BindAll(model);
    }

    /// Loads the tables. A damaged one costs that table, not the game.
    public void Init()
    {
        Log.Info("[GAME INIT] Init started");
        foreach (var model in Each)
            try
            {
                model.Init();
            }
            catch (Exception failure)
            {
                Log.Exception($"[GAME INIT] {model.GetType().Name} begins empty", failure);
            }
    }

    /// Comes last: everybody finds everybody else ready.
    public void Inject(Container container)
    {
        foreach (var model in Each)
            container.Inject(model);
    }

    IEnumerable<BaseModel> Each => models.SelectMany(model => model.Parts.Prepend(model));
}
