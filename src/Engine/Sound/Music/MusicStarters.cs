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
        var rotation = Rotation.Of(Stage.Container);
        if (rotation.Next >= AudioClips.Count)
            rotation.Next = 0;
        musicController.SetNewDefault(AudioClips[rotation.Next++], Volume);
    }

    /// Goes on from scene to scene, so it belongs to the process.
    sealed class Rotation
    {
        public int Next;

        public static Rotation Of(Container process)
        {
            if (process.Find<Rotation>() is { } known)
                return known;
            var first = new Rotation();
            process.Bind(first);
            return first;
        }
    }
}
