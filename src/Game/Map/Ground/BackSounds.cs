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

    protected override void Started() => Run(Play());

    IEnumerator<Wait> Play()
    {
        yield return Wait.Until(() => resourceManager.IsIdle);
        foreach (var name in settings.BackSounds)
        {
            var sound = new ExplorationContinuesSoundController { IsEverywhere = true };
            Object.Add(new SceneObject(name, sound));
            sound.SetSoundAsset(soundDispatcher.FindContinues(name));
        }
    }
}
