using Cloudlift.Engine.Assets;

namespace Cloudlift.Game;

/// The address at which each kind of asset begins, and the content folder behind it. Kinds without one are made
/// in code: their owners add them to the catalogue. An address is this text, the name and an ending, simply joined.
public static class AssetFolders
{
    static readonly (AssetType Type, string Address, string? Content)[] Table =
    [
        (AssetType.ChangeState,         "Exploration/Prefabs/Effects/ChangeState", null),
        (AssetType.PopUps,              "Gui/PopUps", null),
        (AssetType.Dialogs,             "Gui/Dialogs/", null),
        (AssetType.Boosters,            "Gui/Boosters/", null),
        (AssetType.Items,               "General/Images/Items/", "art/items/"),
        (AssetType.ItemIcons,           "Gui/ItemIcons/", "art/items/"),
        (AssetType.Quest,               "General/Prefabs/Quest_window/Quest", null),
        (AssetType.FlyReward,           "Exploration/Prefabs/FlyingReward/FlyingReward", null),
        (AssetType.FlyItem,             "Match3/Prefabs/Effects/FlyItem", null),
        (AssetType.ExplorationChapters, "Assets/Exploration/Chapters", null),
        (AssetType.ItemPrefabs,         "Items/", null),
        (AssetType.MapObjects,          "Objects", null),
        (AssetType.Decors,              "Decor", null),
        (AssetType.Unused,              "Assets/Exploration/UnUsedMapItemsPrefabs", null),
        (AssetType.GameLevel,           "Chapters/", "map/"),
        (AssetType.Quests,              "General/Images/Quests/", "art/quests/"),
        (AssetType.TaskIcons,           "QuestIcons/", "art/quests/"),
        (AssetType.Preloader,           "Gui/Preloaders/", null),
        (AssetType.M3Level,             "Match3/Levels", "levels"),
        (AssetType.M3DebugLevel,        "Match3/Prefabs/DebugLevels", "levels/tests"),
        (AssetType.M3TestLevel,         "Match3/LevelsTest", "levels/tests"),
        (AssetType.M3LevelConfig,       "Match3/Prefabs/LevelsConfig/", null),
        (AssetType.FieldItems,          "Gui/FieldItems/", "art/board/"),
        (AssetType.RebuyItems,          "Gui/RebuyItems/", "art/items/"),
        (AssetType.TutorialSupport,     "Tutorial/Support/", null),
        (AssetType.TutorialScenario,    "Tutorial/Scenarios/", null),
        (AssetType.M3TutorialSupport,   "Tutorial/M3_Support/", null),
        (AssetType.M3TutorialScenario,  "Tutorial/M3_Scenarios/", null),
        (AssetType.M3VisualItem,        "Match3/VisualItems/", null),
        (AssetType.TextContainer,       "Gui/TextContainer/", "art/texts/"),
        (AssetType.M3Animations,        "Match3/Animations/", null),
        (AssetType.CollectionArtifacts, "Gui/Collections/Artifacts/", "art/collections/"),
        (AssetType.CollectionScrolls,   "Gui/Collections/Scrolls/", "art/collections/"),
        (AssetType.AudioPreset,         "AudioPresets/", "sounds/"),
        (AssetType.Match3Background,    "Gui/Match3Backgrounds/", "art/backgrounds/"),
        (AssetType.OnceAudio,           "Sound/OnceAudio/", null),
        (AssetType.ContinuesAudio,      "Sound/ContinuesAudio/", null),
        (AssetType.Music,               "Sound/Music/", "sounds/music/"),
        (AssetType.Events,              "Events/", null),
    ];

    /// Addresses that name a chapter (# is its number), and further folders to look into.
    static readonly (string Address, string Content)[] More =
    [
        ("Gui/ItemIcons/",           "art/interface/"),
        ("Gui/ItemIcons/",           "art/map/"),
        ("Gui/RebuyItems/",          "art/interface/"),
        ("Gui/DialogBackgroundEp#/", "art/dialogs/"),
        ("Gui/Portraits/",           "art/people/"),
        ("Gui/PortraitsEp#/",        "art/people/"),
        ("Gui/ComicsEp#/",           "art/comics/"),
        ("Ep#_RewardItems/",         "art/items/"),
        ("Ep#_RewardItems/",         "art/interface/"),
        ("Ep#_RewardItems/",         "art/map/"),
        ("Ep#_TaskIcons/",           "art/quests/"),
        ("Ep#_TaskIcons/",           "art/items/"),
        ("Ep#_TaskIcons/",           "art/map/"),
        ("Ep#_",                     "map/"),
    ];

    static readonly string[] Addresses = [.. Table.OrderBy(t => t.Type).Select(t => t.Address)];

    public static string AddressOf(AssetType type) => Addresses[(int)type];

    public static void AddTo(Catalogue catalogue)
    {
        foreach (var (_, address, content) in Table)
            if (content is not null)
                catalogue.AddFolder(address, content);
        foreach (var (address, content) in More)
            catalogue.AddFolder(address, content);
    }
}
