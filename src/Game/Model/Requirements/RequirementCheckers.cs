/*
 * Gives yes or no answers about the player's progress, each checker from one service of the model.
 * CommonCheckerFactory injects them and registers them by kind in a CommonRequirementChecker,
 * which passes on the matching requirements. They keep no results, so an answer holds only for the
 * moment of the question.
 */
using Cloudlift.Engine.Injection;
using Cloudlift.Game.Library;
using Cloudlift.Game.Saves;

namespace Cloudlift.Game.Model;

// One checker for each kind of requirement: each judges its own kind by one part of the model.

public sealed class QuestRequirementChecker : DefaultRequirementVisitor
{
    [Inject] readonly IQuestController quests = null!;

    /// <summary>
    /// Quests outside the current episode are compared as -1.
    /// </summary>
    public override bool Check(QuestRequirement requirement) => requirement.Status.Compare((int)quests.GetQuestState(requirement.Id));
}

public sealed class ItemRequirementChecker : DefaultRequirementVisitor
{
    [Inject] readonly IPayable payable = null!;

    /// <summary>
    /// The comparison itself decides here, while ProgressRequirementVisitor only measures how near
    /// its number is.
    /// </summary>
    public override bool Check(ItemRequirement requirement) => requirement.Amount.Compare(payable.GetItemAmount(requirement.Id));
}

public sealed class MissionRequirementChecker : DefaultRequirementVisitor
{
    [Inject] readonly IMission mission = null!;

    public override bool Check(MissionRequirement requirement) => requirement.Value.Compare(mission.MissionId);
}

public sealed class M3LevelRequirementChecker : DefaultRequirementVisitor
{
    [Inject] readonly IMission mission = null!;

    /// <summary>
    /// Compares the same MissionId as the mission checker; only the kind of requirement differs.
    /// </summary>
    public override bool Check(M3LevelRequirement requirement) => requirement.Value.Compare(mission.MissionId);
}

public sealed class MapItemRequirementChecker : DefaultRequirementVisitor
{
    // What was never touched counts as being past its first state.
    const int StateWithoutRecord = 1;

    [Inject] readonly IAllMapObjectsGlobal mapObjects = null!;

    /// <summary>
    /// Without a record, a requirement for state 1 is met here, while
    /// MapItemStateRequirementChecker says no to the same one.
    /// </summary>
    public override bool Check(MapItemRequirement requirement) =>
        requirement.State.Compare(mapObjects.TryGetQuestItem(requirement.Id, out var item) ? item.State : StateWithoutRecord);
}

public sealed class DeleteItemRequirementChecker : DefaultRequirementVisitor
{
    [Inject] readonly IAllMapObjectsGlobal mapObjects = null!;

    /// <summary>
    /// An object without a record counts as not deleted: asking for IsDeleted false is met, asking
    /// for true isn't. ProgressRequirementVisitor counts neither as met.
    /// </summary>
    public override bool Check(DeleteItemRequirement requirement) =>
        (mapObjects.TryGetQuestItem(requirement.Id, out var item) && item.IsDeleted) == requirement.IsDeleted;
}

public sealed class GameLevelRequirementChecker : DefaultRequirementVisitor
{
    [Inject] readonly IGameLevel gameLevel = null!;

    /// <summary>
    /// Equality, so the requirement is no longer met once the player has moved on to another level.
    /// </summary>
    public override bool Check(GameLevelRequirement requirement) => requirement.GameLevel == gameLevel.CurrentLevel;
}

public sealed class CollectionRequirementChecker : DefaultRequirementVisitor
{
    [Inject] readonly IGameCollections collections = null!;

    public override bool Check(CollectionRequirement requirement) =>
        requirement.State.Compare(collections.GetCollectionStatus(requirement.EpisodeId, requirement.CollectionType).Have);
}

public sealed class ActionContainerRequirementChecker : DefaultRequirementVisitor
{
    [Inject] readonly IActionsContainerModel containers = null!;

    public override bool Check(ActionContainerRequirement requirement) =>
        containers.GetActionsContainerStatus(requirement.CompletedId) == ActionsContainerStatus.Completed;
}
