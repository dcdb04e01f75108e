using Cloudlift.Engine.Injection;
using Cloudlift.Game.Model;
using Cloudlift.Game.Saves;

namespace Cloudlift.Game.Transactions;

/// The player has had a lesson.
public sealed class TutorialCompleteTransaction : BaseTransaction
{
    [Inject] readonly ITutorialInternal tutorialInternal = null!;

    int tutorialId;

    public static TutorialCompleteTransaction Create(int tutorialId) => new() { tutorialId = tutorialId };

    internal static TutorialCompleteTransaction Create(IReadOnlyDictionary<string, object?> parameters) => Create(parameters.GetOrDefault("tutorialId", 0));

    protected internal override bool IsValid() => tutorialInternal.GetData(tutorialId) is { Id: 0 } or { State: not TutorialState.Finished };
    protected internal override ICommand? CreateCommand(string hash) => new CompleteTutorialCommand(tutorialId, hash);
    protected override void ClassSpecificExecute() => tutorialInternal.CompleteTutorial(tutorialId);
    protected override void RegisterParams() => LogInfo(("tutorialId", tutorialId));
}
