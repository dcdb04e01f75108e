using Cloudlift.Game.Library;
using Cloudlift.Game.Saves;

namespace Cloudlift.Game.Model;

/// Requirements speak of quest items only, by their library id; other map objects are never looked at.
static class QuestItems
{
    public static bool TryGetQuestItem(this IAllMapObjectsGlobal mapObjects, int libId, out MapObject item)
    {
        item = default;
        return mapObjects[MapItemType.QuestItem]?.TryGetByLibId(libId, out item) == true;
    }
}
