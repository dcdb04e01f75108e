using Cloudlift.Engine.Scene;

namespace Cloudlift.Engine.Assets;

/// A held asset. Its receiver disposes it when it is no longer needed; an instance made from a template is destroyed then.
public abstract class DisposableResource : IDisposable
{
    /// What was asked for.
    public required string Address { get; init; }

    /// Empty when nothing was found there.
    public abstract object? InstanceObject { get; }

    public abstract void Dispose();
}

/// Each load gives a handle of its own, and an asset stays in memory while anybody holds it: a handle,
/// or a picture or voice that still uses it. So letting go early never silences or blanks anything.
public sealed class Resource<T> : DisposableResource where T : class
{
    /// Empty when the load failed: whoever receives a handle looks before using it.
    public T? Instance { get; private set; }

    /// Why it is empty. The log has it already.
    public Exception? Failure { get; init; }

    public override object? InstanceObject => Instance;

    internal Resource(T? instance) => Instance = instance;

    public override void Dispose()
    {
        if (Instance is SceneObject { IsAlive: true } made)
            made.Destroy();
        Instance = null;
    }

    public static implicit operator T?(Resource<T> resource) => resource.Instance;
}
