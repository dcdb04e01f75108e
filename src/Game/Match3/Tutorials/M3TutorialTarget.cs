using Cloudlift.Engine.Scene;

namespace Cloudlift.Game.Match3.Tutorials;

/// Something beside the board that a lesson can point at.
public sealed class M3TutorialTarget(LessonPlace place) : Component
{
    public LessonPlace Place => place;

    /// There is something to say about it: a hammer that the player doesn't have needs no lesson.
    public bool IsReady { get; set; } = true;
}
