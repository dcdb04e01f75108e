using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Mathematics;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Map.Field;

namespace Cloudlift.Game.Map.Targets;

/// Steps over the ground that come one after the other, and fade.
sealed class MapRouteView : Component, IUpdated
{
    const float HideRouteTime = 2, Spacing = 0.5f, PointScale = 0.22f, BetweenPoints = 0.05f, Appears = 0.2f;

    [Inject] readonly Pictures pictures = null!;

    readonly List<SpriteRenderer> path = [];
    float age;

    /// In place of the one before.
    public void ViewMapRoute(SmoothLine route)
    {
        Clear();
        age = 0;
        for (var distance = 0.1f; distance <= route.Length; distance += Spacing)
        {
            var point = new SpriteRenderer(pictures["effects/disc"]) { SortingOrder = MapOrder.Route, Opacity = 0 };
            path.Add(point);
            Object.Add(new SceneObject("RoutePoint", point) { Position = new(route.At(distance), 0), Scale = new(PointScale, PointScale * 0.6f) });
        }
    }

    void IUpdated.Update()
    {
        if (path.Count == 0)
            return;
        age += Time.Delta;
        for (var i = 0; i < path.Count; i++)
        {
            var seen = age - i * BetweenPoints;
            path[i].Opacity = Math.Clamp(seen / Appears, 0, 1) * Math.Clamp(HideRouteTime - seen, 0, 1);
        }
        if (age - path.Count * BetweenPoints > HideRouteTime)
            Clear();
    }

    void Clear()
    {
        foreach (var point in path)
            point.Object.Destroy();
        path.Clear();
    }
}
