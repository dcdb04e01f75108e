using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Mathematics;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Map.Field;

namespace Cloudlift.Game.Map.Ground;

/// Its object is away until the clouds over its cell have gone.
public sealed class HideUnderClouds(MapCell tilePos) : Component
{
    [Inject] readonly CloudTilemapController clouds = null!;

    protected override void Created()
    {
        clouds.OnOpenCloudRegion += CheckCloudCovered;
        CheckCloudCovered(null);
    }

    protected override void Destroyed() => clouds.OnOpenCloudRegion -= CheckCloudCovered;

    void CheckCloudCovered(CloudRegion? opened) => Object.Active = !clouds.IsCovered(tilePos);
}
