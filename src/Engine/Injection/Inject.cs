namespace Cloudlift.Engine.Injection;

/// Filled from the container when the object is injected. On a method: called after all fields are filled,
/// with its parameters filled the same way.
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property | AttributeTargets.Method)]
public sealed class InjectAttribute : Attribute
{
    /// Nothing bound is fine, and leaves the member empty.
    public bool Optional { get; init; }

    /// Asks for the binding of this name.
    public string? Name { get; init; }
}
