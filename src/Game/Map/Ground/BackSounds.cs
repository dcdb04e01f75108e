using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Routines;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Map.Field;

namespace Cloudlift.Game.Map.Ground;

/// Wind, waves, snow: what a game level sounds like when nothing happens.
public sealed class BackSounds(GameLevelSettings settings) : Component
{
    [Inject] readonly IExplorationSoundDispatcher soundDispatcher = null!;
    [Inject] readonly IResourceManager resourceManager = null!;

    readonly List<ExplorationContinuesSoundController> playing = [];

    /// A share of their volume: a scene may want silence.
    public float Presence
    {
        get;
        set
        {
            field = value;
            foreach (var sound in playing)
                sound.Presence = value;
        }
    } = 1;

    protected override void Started() => Run(Play());

    IEnumerator<Wait> Play()
    {
        yield return Wait.Until(() => resourceManager.IsIdle);
        foreach (var name in settings.BackSounds)
        {
            var sound = new ExplorationContinuesSoundController { IsEverywhere = true, Presence = Presence };
            playing.Add(sound);
            Object.Add(new SceneObject(name, sound));
            sound.SetSoundAsset(soundDispatcher.FindContinues(name));
        }
    }
}
