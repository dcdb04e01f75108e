using Cloudlift.Game.Library;

namespace Cloudlift.Game.Model;

/// Tells whether a requirement asks for this item. What can't be told apart by items counts as asking for it.
public sealed class RewardForQuestVisitor(int itemId) : DefaultRequirementVisitor
{
    public override bool Check(ItemRequirement requirement) => requirement.Id == itemId;
    public override bool Check(QuestRequirement requirement) => false;
    public override bool Check(MissionRequirement requirement) => false;
    public override bool Check(MapItemRequirement requirement) => false;
    public override bool Check(MetaItemRequirement requirement) => false;
    public override bool Check(GameLevelRequirement requirement) => false;
    public override bool Check(DeleteItemRequirement requirement) => false;
}
