using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Game.Match3;

/// Gives the neighbours a jolt when something heavy goes. Its look tells how.
public sealed class OnCollectExplosion : Component
{
    [Inject(Optional = true)] readonly ICurveFieldController? curveField = null;
    M3ViewController view = null!;

    protected override void Created() => view = Object.Need<M3ViewController>();
    protected override void TurnedOn() => view.AnimControl.OnCollectVisual += HandleCollectVisual;
    protected override void TurnedOff() => view.AnimControl.OnCollectVisual -= HandleCollectVisual;

    void HandleCollectVisual()
    {
        if (view.Look.Explosion is { } explosion)
            curveField?.AddExplosion(view.Positions.GetTile(Object.WorldPosition), explosion);
    }
}
