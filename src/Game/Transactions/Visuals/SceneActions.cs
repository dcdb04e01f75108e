namespace Cloudlift.Game.Transactions;

/// A scripted scene, to be played as one. VisualActions are its steps: the IdInParent of each says which of DirectorsInfo
/// tells when it begins. When a whole scene has been played (LibId isn't -1), or can't be played any more, start
/// ActionsContainerTransaction with its LibId and the status Completed: until then nothing is saved.
public sealed record ActionsContainerActionData(
    int LibId, bool LetterBox, bool FirstEpisodeQuest, ActionTiming[] DirectorsInfo, IReadOnlyList<ActionDataBase> VisualActions)
    : ActionDataBase(VisualActionType.ActionContainer, LetterBox || VisualActions.Any(action => action.BlocksTouch))
{
    /// Only a part of a scene.
    public const int Part = -1;
}

/// When an action of a scene begins: Delay milliseconds after the action named DelayFrom, or after the one before it.
/// VisualActionId is its place in the scene, IdInsideContainer its own name.
public readonly record struct ActionTiming(int VisualActionId, string? IdInsideContainer, int Delay, string? DelayFrom);

/// A pause, in seconds.
public sealed record ActionsFreezeActionData(float Duration) : ActionDataBase(VisualActionType.ActionsFreeze, BlocksTouch: true);

/// A timeline of the map plays a part of a scene. AnimatedObject holds the timeline, AnimatedMode is "loop", "hold" or "stop".
/// What has changed meanwhile, things by number and by library id and what people are up to, is shown by the timeline itself.
public sealed record TimelinePartActionData(
    string AnimatedObject, string AnimatedTrack, string AnimatedMode, IReadOnlyList<int> MapIds, IReadOnlyList<uint> LibIds, IReadOnlyList<NpcSetStateActionData> People)
    : ActionDataBase(VisualActionType.Timeline, BlocksTouch: true);

/// Names of pictures to leaf through. An empty name shows nothing.
public sealed record ShowComicsActionData(string[] ImagesSource, bool FirstEpisodeQuest = false) : ActionDataBase(VisualActionType.ShowComics);

/// The story's last picture, which asks whether the player stays.
public sealed record GoodNightActionData() : ActionDataBase(VisualActionType.GoodNight);

/// MusicVolume: none for the usual one.
public sealed record StartMusicActionData(string MusicPath, float? MusicVolume) : ActionDataBase(VisualActionType.StartMusic);
public sealed record StopMusicActionData() : ActionDataBase(VisualActionType.StopMusic);

/// Put into the queue by itself: skipping ends here.
public sealed record SkipStopActionData() : ActionDataBase(VisualActionType.SkipStopVisual);
