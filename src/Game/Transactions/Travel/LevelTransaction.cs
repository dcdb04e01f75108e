namespace Cloudlift.Game.Transactions;

/// Offers a journey to another exploration level.
public sealed class LevelTransaction : BaseTransaction
{
    int targetLevel;
    string? spawnPoint;

    internal static LevelTransaction Create(IReadOnlyDictionary<string, object?> parameters) => new()
    {
        targetLevel = parameters.GetOrDefault("gameLevel", 0),
        spawnPoint = parameters.GetOrDefault<string?>("target", null),
    };

    protected internal override bool IsValid() => targetLevel > 0;

    protected override void ClassSpecificExecute() =>
        AddVisualAction(new ShowTravelWindowActionData(targetLevel, LevelTravelTransaction.Create(targetLevel, spawnPoint)));

    protected override void RegisterParams() => LogInfo(("targetLevel", targetLevel), ("spawnPoint", spawnPoint));
}
