using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Routines;
using Cloudlift.Engine.Scene;
using Cloudlift.Engine.Sound.Music;
using Cloudlift.Game.Transactions;

namespace Cloudlift.Game.Map.VisualActions;

/// The music turns to the story, and back to the island.
public sealed class MusicVisuals : Component
{
    [Inject] readonly VisualActionsController visualActions = null!;
    [Inject] readonly IResourceManager resourceManager = null!;
    [Inject] readonly MusicController musicController = null!;

    protected override void Created()
    {
        visualActions.Plays<StartMusicActionData>(StartMusicVisual);
        visualActions.Plays<StopMusicActionData>(StopMusicVisual);
    }

    /// A piece that isn't there is named by whoever looks for it, and the old one plays on.
    IEnumerator<Wait> StartMusicVisual(StartMusicActionData data)
    {
        var isLoaded = false;
        resourceManager.LoadMusicAsset(data.MusicPath, clip =>
        {
            musicController.PlayMusic(clip.Instance, data.MusicVolume ?? -1);
            isLoaded = true;
        });
        if (!isLoaded)
            yield return Wait.Until(() => isLoaded);
    }

    IEnumerator<Wait> StopMusicVisual(StopMusicActionData data)
    {
        musicController.PlayDefault();
        yield break;
    }
}
