using System.Numerics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// One ray of a beam, and the glow on its target.
struct RainbowItemRay
{
    /// When it leaves, and when its target went, in seconds of the beam; and how long it is on its way.
    public float Start, Flight;
    public float? Gone;

    public M3ViewController Target;
    /// Views go from item to item: this is the one that was shot at.
    public Entity Item;
    public Vector2 Place;

    /// The bomb that the target turns into.
    public Sprite? Booster;
    public bool HasLeft;

    /// Taken, or let go with a layer less.
    public readonly bool IsTargetGone(World world) => Target.LinkedEntity != Item || !world.Has<IsCollectedByRainbow>(Item);
}
