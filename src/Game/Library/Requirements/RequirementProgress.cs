namespace Cloudlift.Game.Library;

/// How far a requirement is met: 3 of 5.
public readonly record struct RequirementProgress(int Have, int Need)
{
    public static readonly RequirementProgress NoComplete = new(0, 1);
    public static readonly RequirementProgress Complete = new(1, 1);
}
