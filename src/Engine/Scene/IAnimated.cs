using Cloudlift.Engine.Injection;

namespace Cloudlift.Engine.Scene;

/// Called every frame between the updates and the late updates: state machines and clips, whose events fire here.
public interface IAnimated : ICallback { void Animate(); }
