namespace Cloudlift.Game;

/// Under which identifiers the translations of things on the map are filed.
public static class LocalizationHelper
{
    public static string GetMapItemLabel(int mapItem) => $"MAPITEM_TITLE_{mapItem}";
    public static string GetBuildingItemLabel(int mapItem, int state) => $"MAPITEM_TITLE_{mapItem}_{state}";
    public static string GetBuildingButtonLabel(int mapItem, int state) => $"BUILDING_BUTTON_{mapItem}_{state}";
    public static string GetDefaultBuildingButtonLabel() => "BUILDING_BTTN";
    public static string CollectionArtifactName(int artifact) => $"ARTIFACT_NAME_{artifact}";
    public static string CollectionArtifactDescription(int artifact) => $"ARTIFACT_{artifact}";
    public static string CollectionArtifactTitle(int artifact, int index) => $"ARTIFACT_TITLE_{artifact}_{index}";
    public static string CollectionScrollDescription(int scroll, int index) => $"SCROLL_{scroll}_{index}";
}
