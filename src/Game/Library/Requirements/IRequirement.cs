namespace Cloudlift.Game.Library;

/// One condition. It knows its kind and its numbers; whether it is met, the visitor's check for that kind tells.
public interface IRequirement
{
    bool Meets(IRequirementVisitor visitor);
}

public sealed record QuestRequirement(int Id, CompareObject Status) : IRequirement
{
    public bool Meets(IRequirementVisitor visitor) => visitor.Check(this);
}

public sealed record ItemRequirement(int Id, CompareObject Amount) : IRequirement
{
    public bool Meets(IRequirementVisitor visitor) => visitor.Check(this);
}

public sealed record MissionRequirement(CompareObject Value) : IRequirement
{
    public bool Meets(IRequirementVisitor visitor) => visitor.Check(this);
}

/// Id is the library id of the map item.
public sealed record MapItemRequirement(int Id, CompareObject State) : IRequirement
{
    public bool Meets(IRequirementVisitor visitor) => visitor.Check(this);
}

public sealed record MetaItemRequirement(int Id, CompareObject State) : IRequirement
{
    public bool Meets(IRequirementVisitor visitor) => visitor.Check(this);
}

public sealed record GameLevelRequirement(int GameLevel) : IRequirement
{
    public bool Meets(IRequirementVisitor visitor) => visitor.Check(this);
}

/// Id is the library id of the map item.
public sealed record DeleteItemRequirement(int Id, bool IsDeleted) : IRequirement
{
    public bool Meets(IRequirementVisitor visitor) => visitor.Check(this);
}

public sealed record CutsceneRequirement(int Id, CompareObject State) : IRequirement
{
    public bool Meets(IRequirementVisitor visitor) => visitor.Check(this);
}

public sealed record CollectionRequirement(int EpisodeId, CollectionItemType CollectionType, CompareObject State) : IRequirement
{
    public bool Meets(IRequirementVisitor visitor) => visitor.Check(this);
}

public sealed record M3LevelRequirement(CompareObject Value) : IRequirement
{
    public bool Meets(IRequirementVisitor visitor) => visitor.Check(this);
}

public sealed record ActionContainerRequirement(int CompletedId) : IRequirement
{
    public bool Meets(IRequirementVisitor visitor) => visitor.Check(this);
}
