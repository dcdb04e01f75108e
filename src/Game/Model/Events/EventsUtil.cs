using Cloudlift.Game.Library;

namespace Cloudlift.Game.Model;

/// A change of progress in a timed event, and the steps before and after it.
public sealed record ProgressInfo(LibEventStep OldStep, LibEventStep NewStep, int OldProgress, int NewProgress);
