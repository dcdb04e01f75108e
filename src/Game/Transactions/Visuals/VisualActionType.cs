namespace Cloudlift.Game.Transactions;

/// What the map can be asked to play. Behind each stands the record that carries it.
public enum VisualActionType
{
    DeleteItem = 0, // MapItemDeleteActionData
    NextState = 1, // MapItemNextStateActionData
    SetState = 2, // MapItemSetStateActionData
    EntryPointMove = 3, // EntryPointActionData
    TalkDialog = 4, // TalkDialogActionData
    Hint = 5, // HintActionData
    BlockDialog = 6, // ShowBlockActionData
    TextBubble = 7, // ShowTextBubbleActionData
    ShowComics = 8, // ShowComicsActionData
    EnterMission = 9, // EnterMissionActionData
    ShowTravelWindow = 10, // ShowTravelWindowActionData
    Chapter = 11, // LocationChangeActionData
    GameLevel = 12, // LocationChangeActionData
    QuestAutoNavigate = 13, // AutoNavigateActionData
    QuestPanelAutoNavigate = 14, // AutoNavigateActionData
    ShowReward = 15, // ShowRewardActionData
    Jump = 16, // JumpToTargetActionData
    NavigateToPlayer = 17, // NavigateToPlayerActionData
    NoHearts = 18, // NoHeartsActionData
    SkipStopVisual = 19, // SkipStopActionData
    ShowRoute = 20, // ShowRouteActionData
    ShowQuestRoute = 21, // ShowQuestRouteActionData
    ShowPointRoute = 22, // ShowPointRouteActionData
    CameraNavigation = 23, // CameraNavigationActionData
    UserZoomReset = 24, // UserZoomResetActionData
    CompleteQuest = 25, // CompleteQuestActionData
    ActionsFreeze = 26, // ActionsFreezeActionData
    ActionContainer = 27, // ActionsContainerActionData
    NpcMove = 28, // NpcMoveActionData
    NpcMoveImmediate = 29, // NpcMoveImmediateActionData
    NpcRotate = 30, // NpcRotateActionData
    NpcRotateImmediate = 31, // NpcRotateImmediateActionData
    NpcShowAnimation = 32, // NpcShowAnimationActionData
    NpcSetState = 33, // NpcSetStateActionData
    ShowCollectionOnDrop = 34, // ShowCollectionOnDropActionData
    NoCompleteCollectionDialog = 35, // NoCompleteCollectionActionData
    EntryPointUnlock = 36, // EntryPointActionData
    HighlightMapObjects = 37, // HighlightMapObjectsActionData
    CameraShake = 38, // CameraShakeActionData
    Timeline = 39, // TimelinePartActionData
    ResetFirstQuest = 40, // ResetFirstQuestActionData
    SetGroup = 41, // SetGroupActionData
    QuestPanel = 42, // QuestPanelActionData
    StartMusic = 43, // StartMusicActionData
    StopMusic = 44, // StopMusicActionData
    GoodNight = 45, // GoodNightActionData
}
