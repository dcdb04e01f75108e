namespace Cloudlift.Game.Saves;

/// Marks the row class of a table that gives out its keys itself.
[AttributeUsage(AttributeTargets.Class)]
public sealed class AutoKeyAttribute : Attribute;
