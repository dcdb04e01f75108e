namespace Cloudlift.Game.Transactions;

/// Offers a journey. Transaction is started when the player agrees.
public sealed record ShowTravelWindowActionData(int TargetLevel, BaseTransaction Transaction) : ActionDataBase(VisualActionType.ShowTravelWindow);

/// Offers a journey away from an island whose collection may lack something. When the player wants to buy the rest first,
/// call DoFillCollection; then start Transaction.
public sealed record NoCompleteCollectionActionData(int CurrentEpisodeId, EpisodeTravelTransaction Transaction)
    : ActionDataBase(VisualActionType.NoCompleteCollectionDialog);
