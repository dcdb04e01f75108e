using Cloudlift.Engine.Injection;
using Cloudlift.Game.Library;

namespace Cloudlift.Game.Model;

/// Measures how far requirements are from being met: begin, show them all to it (Requirements.MeetsAll), read the results.
/// Missions, cut-scenes, collections, match-3 levels and scripted scenes can't be measured and aren't counted.
public sealed class ProgressRequirementVisitor : MapItemStateRequirementChecker
{
    [Inject] readonly IQuestController quests = null!;
    [Inject] readonly IGameLevel gameLevel = null!;

    Tally counted;
    Tally shown;

    public RequirementProgress Progress => counted.Result;

    /// For the player, who isn't shown meta objects.
    public RequirementProgress VisualProgress => shown.Result;

    public void Begin()
    {
        counted = shown = default;
        BuildingTask = BuildingTask.None;
    }

    public override bool Check(QuestRequirement requirement) => CountWhole(requirement.Status.Compare((int)quests.GetQuestState(requirement.Id)));

    /// Whatever the comparison, the player is on the way to its number.
    public override bool Check(ItemRequirement requirement) => Count(new(payable.GetItemAmount(requirement.Id), requirement.Amount.Value));

    public override bool Check(MapItemRequirement requirement) => CountWhole(base.Check(requirement));

    public override bool Check(MetaItemRequirement requirement)
    {
        var isMet = base.Check(requirement);
        counted.Add(Whole(isMet));
        return isMet;
    }

    public override bool Check(DeleteItemRequirement requirement) =>
        CountWhole(TryGetMapObjectByLibId(requirement.Id, out var item) && item.IsDeleted == requirement.IsDeleted);

    public override bool Check(GameLevelRequirement requirement) => CountWhole(requirement.GameLevel == gameLevel.CurrentLevel);

    bool CountWhole(bool isMet) => Count(Whole(isMet));

    bool Count(RequirementProgress progress)
    {
        counted.Add(progress);
        shown.Add(progress);
        return progress.Have >= progress.Need;
    }

    static RequirementProgress Whole(bool isMet) => isMet ? RequirementProgress.Complete : RequirementProgress.NoComplete;

    /// One requirement is measured by its amount; of several, the number of those met counts.
    struct Tally
    {
        int all;
        int met;
        RequirementProgress last;

        public void Add(RequirementProgress progress)
        {
            all++;
            if (progress.Have >= progress.Need)
                met++;
            last = progress;
        }

        public readonly RequirementProgress Result => all switch
        {
            0 => RequirementProgress.Complete,
            1 => last,
            _ => new(met, all),
        };
    }
}
