using Cloudlift.Engine.Animation;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Routines;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Map.Field;
using Cloudlift.Game.Map.Ground;

namespace Cloudlift.Game.Map.Objects;

/// The warm ground around a thing that shines, as long as it does.
public sealed class PoolsOfLight : MapObjectComponent
{
    const string Picture = "objects_3/light_pool";
    const float Growing = 1.2f;

    [Inject] readonly Pictures pictures = null!;
    [Inject(Optional = true)] readonly LightController? light = null;

    readonly SceneObject pools = new("Pools");
    LightPool[] shown = [];

    protected override void Created() => Object.Add(pools);

    public override void SetItemState(MapObjectStateParam state)
    {
        if (shown == (state.State.LightPools ?? []))
            return;
        shown = state.State.LightPools ?? [];
        foreach (var old in pools.Children.ToArray())
            old.Destroy();
        foreach (var place in shown)
        {
            var pool = new SceneObject("Pool", new SpriteRenderer(pictures[Picture]) { SortingOrder = MapOrder.Shade })
                { Position = new(place.Shift, 0), Scale = new(Standing.Size * place.Size) };
            if (pictures.Find(Picture + "_lamps") is { } lamps && light != null)
                pool.Add(light.Lamp(lamps));
            pools.Add(pool);
        }
    }

    /// After a scene they are there already; else the dark steps back before the player's eyes.
    public override void ChangeItemState(MapObjectStateParam state)
    {
        if (state.State.LightPools is { Length: > 0 })
            Run(Grow());
    }

    IEnumerator<Wait> Grow()
    {
        for (var passed = 0f; passed < Growing; passed += Time.Delta)
        {
            pools.Scale = new(Ease.Out.Apply(passed / Growing));
            yield return Wait.Frame;
        }
        pools.Scale = new(1);
    }
}
