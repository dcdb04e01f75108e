namespace Cloudlift.Game.Library;

/// Everything that designers decide, as tables that are only read. All of them exist from the start,
/// empty until the design document is loaded.
public interface ILibrary
{
    LibItems Items { get; }
    LibMissions Missions { get; }
    LibFigureRewards Rewards { get; }

    /// The quest items of the map: the same table as AllMapItems has for them.
    LibMapItems MapItems { get; }
    LibAllMapItems AllMapItems { get; }
    LibMetaItems MetaItems { get; }
    LibNpc Npc { get; }
    LibDialog Dialog { get; }
    LibRule Rule { get; }
    LibChapter Chapter { get; }
    LibBooster Booster { get; }
    LibPurchase Purchase { get; }
    LibQuestItems QuestItems { get; }
    LibGameLevels GameLevels { get; }
    LibTutorial Tutorial { get; }
    LibM3Tutorial M3Tutorial { get; }
    LibSaves Saves { get; }
    LibPreloaderHints PreloaderHints { get; }
    LibActionsContainer ActionsContainer { get; }
    LibNpcStates NpcStates { get; }
    LibCollections GameCollections { get; }
    LibChests Chests { get; }
    LibCraft Craft { get; }
    LibBillings Billings { get; }
    LibCharactersGroup CharactersGroup { get; }
    LibEventTypes EventTypes { get; }
    LibEventSchedule EventSchedule { get; }
    LibEventSteps EventSteps { get; }
}

public interface ILibraryController
{
    /// Reads the document (JSON in UTF-8) into the tables and announces it. A document that can't be read leaves
    /// as a LibraryException that names the table, the record and the reason; the tables are then of no use.
    void LoadLibrary(ReadOnlyMemory<byte> document);

    void LoadLibrary(string document);

    /// Raised after every complete load.
    event Action? OnLibraryLoaded;
}
