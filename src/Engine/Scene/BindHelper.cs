using Cloudlift.Engine.Injection;

namespace Cloudlift.Engine.Scene;

/// Offers a scene's component if the scene has it; its users go without otherwise.
public static class BindHelper
{
    public static void BindIfExist<T>(this Container container, SceneObject o) where T : class => container.BindIfFound(o.Get<T>());

    /// Looks on the object and what is active below it.
    public static void BindInChildrenIfExist<T>(this Container container, SceneObject o) where T : class => container.BindIfFound(o.GetBelow<T>());

    /// The same, under all its interfaces.
    public static void BindInterfaces<T>(this Container container, SceneObject o) where T : class
    {
        if (o.GetBelow<T>() is { } found)
            container.BindAll(found);
    }
}
