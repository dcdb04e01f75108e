/*
 * Routes a requirement by its type to the checker registered for its kind. The Check overrides
 * only name the kind; Visit looks it up and lets the requirement be judged by what it finds.
 * AddVisitor fills the table, as CommonCheckerFactory does, and a kind taken out by RemoveVisitor
 * counts as met again.
 */
using Cloudlift.Game.Library;

namespace Cloudlift.Game.Model;

/// Hands each requirement to the checker of its kind. A kind without one counts as met, and so do meta objects.
public sealed class CommonRequirementChecker : DefaultRequirementVisitor
{
    /// <summary>
    /// Looked up by the exact value, so a checker must be added under one single kind; under two
    /// combined flags Visit wouldn't find it.
    /// </summary>
    readonly Dictionary<VisitorFlags, IRequirementVisitor> visitors = [];

    /// Takes the place of an earlier one for the same kind.
    public void AddVisitor(IRequirementVisitor visitor, VisitorFlags kind) => visitors[kind] = visitor;

    public void RemoveVisitor(VisitorFlags kinds)
    {
        // Removing from a Dictionary while walking its keys is allowed in modern .NET; adding
        // would not be.
        foreach (var kind in visitors.Keys)
            if ((kind & kinds) != 0)
                visitors.Remove(kind);
    }

    public override bool Check(QuestRequirement requirement) => Visit(VisitorFlags.Quest, requirement);
    public override bool Check(ItemRequirement requirement) => Visit(VisitorFlags.Item, requirement);
    public override bool Check(MissionRequirement requirement) => Visit(VisitorFlags.Mission, requirement);
    public override bool Check(MapItemRequirement requirement) => Visit(VisitorFlags.MapItem, requirement);
    public override bool Check(GameLevelRequirement requirement) => Visit(VisitorFlags.GameLevel, requirement);
    public override bool Check(DeleteItemRequirement requirement) => Visit(VisitorFlags.IsDeleted, requirement);
    /// <summary>
    /// CommonCheckerFactory has no checker for this kind, so it counts as met unless one is added
    /// by hand.
    /// </summary>
    public override bool Check(CutsceneRequirement requirement) => Visit(VisitorFlags.Cutscene, requirement);
    public override bool Check(CollectionRequirement requirement) => Visit(VisitorFlags.Collection, requirement);
    public override bool Check(M3LevelRequirement requirement) => Visit(VisitorFlags.M3Level, requirement);
    public override bool Check(ActionContainerRequirement requirement) => Visit(VisitorFlags.ActionContainer, requirement);

    bool Visit(VisitorFlags kind, IRequirement requirement) => !visitors.TryGetValue(kind, out var visitor) || requirement.Meets(visitor);
}
