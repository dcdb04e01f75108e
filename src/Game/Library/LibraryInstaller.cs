using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Injection;

namespace Cloudlift.Game.Library;

/// Offers the design library to the whole process: as a whole, and each table on its own.
/// Everything is there from now on, and empty until somebody calls ILibraryController.LoadLibrary.
public static class LibraryInstaller
{
    public static void Install(Container process, Folder personalData)
    {
        var library = new LibraryImpl(personalData);
        process.BindAll(library);

        object[] tables =
        [
            library.Items, library.Missions, library.Rewards, library.MapItems, library.AllMapItems, library.MetaItems,
            library.Npc, library.Dialog, library.Rule, library.Chapter, library.Booster, library.Purchase, library.QuestItems,
            library.GameLevels, library.Tutorial, library.M3Tutorial, library.PreloaderHints, library.Saves,
            library.ActionsContainer, library.NpcStates, library.Craft, library.CharactersGroup, library.GameCollections,
            library.Chests, library.Billings, library.EventTypes, library.EventSchedule, library.EventSteps,
        ];
        foreach (var table in tables)
            process.BindAll(table);
    }
}
