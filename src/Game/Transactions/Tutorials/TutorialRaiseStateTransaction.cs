using Cloudlift.Engine.Injection;
using Cloudlift.Game.Model;
using Cloudlift.Game.Saves;

namespace Cloudlift.Game.Transactions;

/// A lesson begins, or goes on.
public sealed class TutorialRaiseStateTransaction : BaseTransaction
{
    [Inject] readonly ITutorialInternal tutorialInternal = null!;

    int tutorialId;
    TutorialState state;

    public static TutorialRaiseStateTransaction Create(int tutorialId, TutorialState state) => new() { tutorialId = tutorialId, state = state };

    internal static TutorialRaiseStateTransaction Create(IReadOnlyDictionary<string, object?> parameters) =>
        Create(parameters.GetOrDefault("id", 0), (TutorialState)parameters.GetOrDefault("state", 0));

    protected internal override bool IsValid() => tutorialInternal.GetData(tutorialId) is { Id: 0 } or { State: TutorialState.Started };
    protected override void ClassSpecificExecute() => tutorialInternal.RaiseTutorialState(tutorialId, state);
    protected override void RegisterParams() => LogInfo(("tutorialId", tutorialId), ("state", state));
}
