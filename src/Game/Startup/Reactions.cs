using Cloudlift.Game.Library;
using Cloudlift.Game.Model;

namespace Cloudlift.Game.Startup;

/// What in the model follows from what. Model objects don't listen to each other; who does, stands here.
static class Reactions
{
    public static void Connect(IGameInfo model)
    {
        var quests = model.QuestController;
        model.Payable.Inventory.OnInventoryChanged += notice =>
        {
            if (notice.Flags != VisitorFlags.None) // what a failed transaction gave back changes nothing
                quests.OnInventoryChange();
        };
        model.Chapter.OnChapterChanged += quests.OnChapterChange;

        // Quests never ask for other objects than quest items.
        var questItems = model.AllMapObjects[MapItemType.QuestItem]!;
        questItems.OnChanged += notice => Follow(notice.Flags);
        questItems.OnDelete += notice => Follow(notice.Flags);
        void Follow(VisitorFlags change)
        {
            if (change == VisitorFlags.MapItem) // what was deleted before changes nothing
                quests.OnMapChange();
        }

        foreach (var (_, objects) in model.AllMapObjects.EachItem)
            model.Chapter.OnChapterChanged += objects.ChapterChange;
    }
}
