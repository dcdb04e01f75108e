namespace Cloudlift.Game;

/// The kinds of assets; <see cref="AssetFolders"/> says where each is found.
public enum AssetType
{
    ChangeState, PopUps, Dialogs, Boosters, Items, ItemIcons, Quest, FlyReward, FlyItem, ExplorationChapters,
    ItemPrefabs, MapObjects, Decors, Unused, GameLevel, Quests, TaskIcons, Preloader, M3Level, M3DebugLevel,
    M3TestLevel, M3LevelConfig, FieldItems, RebuyItems, TutorialSupport, TutorialScenario, M3TutorialSupport, M3TutorialScenario, M3VisualItem, TextContainer,
    M3Animations, CollectionArtifacts, CollectionScrolls, AudioPreset, Match3Background, OnceAudio, ContinuesAudio, Music, Events,
}
