using Cloudlift.Engine.Injection;
using Cloudlift.Game.Model;
using Cloudlift.Game.Saves;

namespace Cloudlift.Game.Transactions;

/// The clouds part at an entry point of an exploration level; or, unlocked, the player can go there from now on.
public sealed class EntryPointTransaction : BaseTransaction
{
    [Inject] readonly IEntryPoints entryPoints = null!;

    bool isUnlock;
    int gameLevel;
    string uid = "";

    internal static EntryPointTransaction Create(bool isUnlock, IReadOnlyDictionary<string, object?> parameters) => new()
    {
        isUnlock = isUnlock,
        gameLevel = parameters.GetOrDefault("gameLevel", 0),
        uid = parameters.GetOrDefault("name", ""),
    };

    protected internal override bool IsValid() => uid.Length > 0 && gameLevel > 0;

    protected override void ClassSpecificExecute()
    {
        var seen = new EntryPointActionData(uid, isUnlock);
        if (!isUnlock)
            AddVisualAction(seen); // before anything that follows from the change
        entryPoints.SetState(new(gameLevel, uid), isUnlock ? EntryStatus.Unlocked : EntryStatus.Open);
        if (isUnlock)
            AddVisualAction(seen);
    }

    protected override void RegisterParams() => LogInfo(("gameLevel", gameLevel), ("uid", uid), ("unlock", isUnlock));
}
