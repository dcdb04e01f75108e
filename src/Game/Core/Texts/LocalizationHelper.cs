using static System.FormattableString;

namespace Cloudlift.Game;

/// Under which identifiers the translations of things on the map are filed. Some systems write the minus of -1 in another way.
public static class LocalizationHelper
{
    public static string GetMapItemLabel(int mapItem) => Invariant($"MAPITEM_TITLE_{mapItem}");
    public static string GetBuildingItemLabel(int mapItem, int state) => Invariant($"MAPITEM_TITLE_{mapItem}_{state}");
    public static string GetBuildingButtonLabel(int mapItem, int state) => Invariant($"BUILDING_BUTTON_{mapItem}_{state}");
    public static string GetDefaultBuildingButtonLabel() => "BUILDING_BTTN";
    public static string CollectionArtifactName(int artifact) => Invariant($"ARTIFACT_NAME_{artifact}");
    public static string CollectionArtifactDescription(int artifact) => Invariant($"ARTIFACT_{artifact}");
    public static string CollectionArtifactTitle(int artifact, int index) => Invariant($"ARTIFACT_TITLE_{artifact}_{index}");
    public static string CollectionScrollDescription(int scroll, int index) => Invariant($"SCROLL_{scroll}_{index}");
}
