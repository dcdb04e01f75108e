using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Engine.Sound.Music;

/// Gives a scene its music.
public sealed class DefaultMusicSetter : Component
{
    [Inject] readonly MusicController musicController = null!;

    public AudioClip? AudioClip { get; init; }
    public float Volume { get; init; } = 0.1f;

    protected override void Started()
    {
        musicController.SetNewDefault(AudioClip, Volume);
        Object.Destroy();
    }
}

/// Gives a scene the next piece of a list: each time a scene starts it is another one.
public sealed class OrderedMusicStarter : Component
{
    [Inject] readonly MusicController musicController = null!;

    public IReadOnlyList<AudioClip> AudioClips { get; init; } = [];
    public float Volume { get; init; } = 0.2f;

    protected override void Started()
    {
        if (AudioClips.Count == 0)
            return;
        var index = musicController.Rotation < AudioClips.Count ? musicController.Rotation : 0;
        musicController.Rotation = index + 1;
        musicController.SetNewDefault(AudioClips[index], Volume);
    }
}
