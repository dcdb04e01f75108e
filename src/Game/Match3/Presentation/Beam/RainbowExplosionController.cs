/*
 * Registers itself as board.Views.Beams and plays each requested beam on a pooled object with a
 * RainbowBombAnimator. All beams share one animation context. An animator calls Free by itself
 * when its picture is over, so whoever starts a beam need not end it.
 */
using System.Numerics;
using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Pools;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Game.Match3;

/// Shows the beams of colour bombs.
public sealed class RainbowExplosionController : Component, IBeamViews
{
    static readonly Prefab Beam = new("RainbowBeam", () => new SceneObject("RainbowBeam", new RainbowBombAnimator()));

    [Inject] readonly Board board = null!;
    [Inject] readonly Container container = null!;

    Match3AnimationContext context = null!;
    PrefabsPool pool = null!;

    protected override void Created()
    {
        context = container.Create<Match3AnimationContext>();
        pool = Object.Get<PrefabsPool>() ?? Object.Add(new PrefabsPool());
        board.Views.Beams = this;
    }

    /// <summary>
    /// Without targets nothing starts, neither sound nor flash, and no object is taken from the
    /// pool.
    /// </summary>
    public void CreateAndPlay(IReadOnlyCollection<AnimationTarget> targets, VisualTags targetTag, Vector3 position, float duration)
    {
        if (targets.Count > 0)
            pool.Alloc(Beam, Object).Need<RainbowBombAnimator>().Play(this, context, targets, targetTag, position, duration);
    }

    internal void Free(RainbowBombAnimator beam) => pool.Free(beam);
}
