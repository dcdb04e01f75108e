using Cloudlift.Engine.Injection;
using Cloudlift.Game.Library;

namespace Cloudlift.Game.Model;

/// Makes checkers that know the player. A checker reads the model afresh at every question, so it may be kept
/// for as long as the model lives.
public sealed class CommonCheckerFactory(Container container)
{
    static readonly (VisitorFlags Kind, Func<IRequirementVisitor> Make)[] Checkers =
    [
        (VisitorFlags.Quest, () => new QuestRequirementChecker()),
        (VisitorFlags.Mission, () => new MissionRequirementChecker()),
        (VisitorFlags.MapItem, () => new MapItemRequirementChecker()),
        (VisitorFlags.Item, () => new ItemRequirementChecker()),
        (VisitorFlags.GameLevel, () => new GameLevelRequirementChecker()),
        (VisitorFlags.IsDeleted, () => new DeleteItemRequirementChecker()),
        (VisitorFlags.Collection, () => new CollectionRequirementChecker()),
        (VisitorFlags.M3Level, () => new M3LevelRequirementChecker()),
        (VisitorFlags.ActionContainer, () => new ActionContainerRequirementChecker()),
    ];

    /// Judges the given kinds of requirement; all others count as met.
    public CommonRequirementChecker Create(VisitorFlags kinds)
    {
        var checker = new CommonRequirementChecker();
        foreach (var (kind, make) in Checkers)
            if ((kind & kinds) != 0)
                checker.AddVisitor(container.Inject(make()), kind);
        return checker;
    }
}
