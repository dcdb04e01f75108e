using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;

namespace Cloudlift.Game.Match3;

/// The objects that show explosions, hits, rockets and beams.
static class BoardEffects
{
    public static SceneObject Build() => new("Effects", new Passing(),
        new SceneObject("Explosions", new Match3AnimationController(), new ObjectPool
        {
            AnimationPrefabs = [.. M3AnimationHelper.Looks.Select(look => new Prefab(look.Name, () => new SceneObject(look.Name, new ExplosionAnim(look))))],
            StartParams = M3AnimationHelper.StartParams,
            // Not known yet: the controller sees to it once the level is there.
            OccursInLevel = static _ => false,
        }),
        new SceneObject("Beams", new RainbowExplosionController()),
        new SceneObject("Rockets", new BolideAnimationController(), new ObjectPool
        {
            AnimationPrefabs = [new Prefab("RocketBolide", RocketBolideAnim.Build)],
            StartParams = M3AnimationHelper.BolideStartParams,
        }));
}
