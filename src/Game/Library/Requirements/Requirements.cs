namespace Cloudlift.Game.Library;

/// When something becomes possible: a list of conditions, judged by a visitor who knows the player.
public sealed class Requirements
{
    /// Shared by everything that asks for nothing: never add to it.
    public static readonly Requirements Empty = new();

    IRequirement[] requirements = [];

    public IReadOnlyList<IRequirement> Each => requirements;

    public bool IsEmpty => requirements.Length == 0;

    public void AddRequirement(IRequirement requirement)
    {
        if (this == Empty)
            throw new InvalidOperationException("The shared empty requirement list can't be changed: make a new one");
        requirements = [.. requirements, requirement];
    }

    /// All are met. Stops at the first that isn't; an empty list is met.
    public bool Meets(IRequirementVisitor visitor)
    {
        foreach (var requirement in requirements)
            if (!requirement.Meets(visitor))
                return false;
        return true;
    }

    /// At least one is met. Stops there; an empty list is not met.
    public bool MeetsAny(IRequirementVisitor visitor)
    {
        foreach (var requirement in requirements)
            if (requirement.Meets(visitor))
                return true;
        return false;
    }

    /// Shows every requirement to a visitor who collects rather than judges.
    public void MeetsAll(IRequirementVisitor visitor)
    {
        foreach (var requirement in requirements)
            requirement.Meets(visitor);
    }
}
