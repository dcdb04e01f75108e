namespace Cloudlift.Engine.Scene;

/// A scene by name, and what it is made of. Components among it that are installers bind first.
public sealed record SceneDefinition(string Name, Func<IEnumerable<SceneObject>> Build);
