namespace Cloudlift.Game.Transactions;

/// The map goes to another exploration level, of this or of another episode. Target is the entry point where the player arrives.
public sealed record LocationChangeActionData(int LevelId, string? Target, bool IsEpisode)
    : ActionDataBase(IsEpisode ? VisualActionType.Chapter : VisualActionType.GameLevel);

/// Offers a journey. Transaction is started when the player agrees.
public sealed record ShowTravelWindowActionData(int TargetLevel, BaseTransaction Transaction) : ActionDataBase(VisualActionType.ShowTravelWindow);

/// Offers a journey away from an island whose collection may lack something. When the player wants to buy the rest first,
/// call DoFillCollection; then start Transaction.
public sealed record NoCompleteCollectionActionData(int CurrentEpisodeId, EpisodeTravelTransaction Transaction)
    : ActionDataBase(VisualActionType.NoCompleteCollectionDialog);

/// On to the match-3 level that comes next.
public sealed record EnterMissionActionData() : ActionDataBase(VisualActionType.EnterMission);

public sealed record NoHeartsActionData() : ActionDataBase(VisualActionType.NoHearts);
