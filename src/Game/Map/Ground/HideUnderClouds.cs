using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Mathematics;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Map.Field;

namespace Cloudlift.Game.Map.Ground;

/// Its object is away until the clouds over its cell have gone. Roofs and treetops are there when they stick out far enough.
public sealed class HideUnderClouds(MapCell tilePos, bool isTall = false) : Component
{
    [Inject] readonly CloudTilemapController clouds = null!;

    bool sticksOut;

    public bool IsTall { get; } = isTall;
    public MapCell TilePos => tilePos;

    /// The clouds themselves know.
    public bool SticksOut
    {
        set
        {
            sticksOut = value;
            CheckCloudCovered(null);
        }
    }

    protected override void Created()
    {
        clouds.OnOpenCloudRegion += CheckCloudCovered;
        CheckCloudCovered(null);
    }

    protected override void Destroyed() => clouds.OnOpenCloudRegion -= CheckCloudCovered;

    void CheckCloudCovered(CloudRegion? opened) => Object.Active = sticksOut || !clouds.IsCovered(tilePos);
}
