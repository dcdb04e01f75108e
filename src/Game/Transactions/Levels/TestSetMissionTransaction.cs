using Cloudlift.Engine.Injection;
using Cloudlift.Game.Model;

namespace Cloudlift.Game.Transactions;

/// For testers: on to any match-3 level.
public sealed class TestSetMissionTransaction : BaseTransaction
{
    [Inject] readonly IMissionInternal infoMission = null!;

    int missionId;

    public static TestSetMissionTransaction Create(int missionId) => new() { missionId = missionId };

    /// Before the player sets out: whoever has switched to a level plays that one.
    public static void ObeySwitch(ITransactionController transactions, ProjectPreferences switches)
    {
        if (switches.Match3Level > 0)
            transactions.StartTransaction(Create(switches.Match3Level));
    }

    protected internal override bool IsValid() => true;
    protected internal override ICommand? CreateCommand(string hash) => new TestSetMissionCommand(missionId, hash);
    protected override void ClassSpecificExecute() => infoMission.SetMission(missionId);
    protected override void RegisterParams() => LogInfo(("level", missionId));
}
