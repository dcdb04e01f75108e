using Cloudlift.Engine.Assets;

namespace Cloudlift.Game.Library;

/// Knows every table of the design document, and who reads it.
static class LibraryReader
{
    /// States and tasks come last: they are attached to the records of other tables.
    public static void Read(DesignDocument document, ILibrary library, Folder? personalData)
    {
        library.Items.Read(document, "item");
        library.Missions.Read(document, "mission");
        library.Rewards.Read(document, "figureRewards");
        library.MapItems.Read(document, "mapItem");
        library.AllMapItems[MapItemType.SimpleItem]!.Read(document, "mapSimpleItem");
        library.AllMapItems[MapItemType.QuestDecorItem]!.Read(document, "mapQuestDecorItem");
        library.MetaItems.Read(document, "metaObject");
        library.Npc.Read(document, "npc");
        library.Dialog.Read(document, "dialogPhrase");
        library.Rule.Read(document, "rule");
        library.Chapter.Read(document, "episode");
        library.Booster.Read(document, "booster");
        library.Purchase.Read(document, "purchase");
        library.QuestItems.Read(document, "quest");
        library.GameLevels.Read(document, "gameLevels");
        library.Tutorial.Read(document, "tutorial");
        library.M3Tutorial.Read(document, "tutorialM3");
        library.Saves.Read(document, "saves", personalData);
        library.PreloaderHints.Read(document, "preloaderHint");
        library.ActionsContainer.Read(document, "actionsContainer");
        library.NpcStates.Read(document, "npcStates");
        library.GameCollections.Read(document, "collections");
        library.Chests.Read(document, "chestItems");
        library.Craft.Read(document, "craft");
        library.Billings.Read(document, "billing");
        library.CharactersGroup.Read(document, "charactersGroup");
        library.EventTypes.Read(document, "eventTypes");
        library.EventSchedule.Read(document, "eventSchedule");
        library.EventSteps.Read(document, "eventSteps");

        library.MapItems.ReadStates(document, "mapItemStates");
        library.AllMapItems[MapItemType.SimpleItem]!.ReadStates(document, "mapSimpleItemStates");
        library.QuestItems.ReadTasks(document, "task");
        library.MetaItems.ReadStates(document, "metaState");
    }
}
