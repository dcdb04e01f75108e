namespace Cloudlift.Game.Library;

/// One check for each kind of requirement.
public interface IRequirementVisitor
{
    bool Check(QuestRequirement requirement);
    bool Check(ItemRequirement requirement);
    bool Check(MissionRequirement requirement);
    bool Check(MapItemRequirement requirement);
    bool Check(MetaItemRequirement requirement);
    bool Check(GameLevelRequirement requirement);
    bool Check(DeleteItemRequirement requirement);
    bool Check(CutsceneRequirement requirement);
    bool Check(CollectionRequirement requirement);
    bool Check(M3LevelRequirement requirement);
    bool Check(ActionContainerRequirement requirement);
}

/// Lets everything pass; override the kinds that matter.
public class DefaultRequirementVisitor : IRequirementVisitor
{
    public virtual bool Check(QuestRequirement requirement) => true;
    public virtual bool Check(ItemRequirement requirement) => true;
    public virtual bool Check(MissionRequirement requirement) => true;
    public virtual bool Check(MapItemRequirement requirement) => true;
    public virtual bool Check(MetaItemRequirement requirement) => true;
    public virtual bool Check(GameLevelRequirement requirement) => true;
    public virtual bool Check(DeleteItemRequirement requirement) => true;
    public virtual bool Check(CutsceneRequirement requirement) => true;
    public virtual bool Check(CollectionRequirement requirement) => true;
    public virtual bool Check(M3LevelRequirement requirement) => true;
    public virtual bool Check(ActionContainerRequirement requirement) => true;
}
