using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Mathematics;
using Cloudlift.Engine.Routines;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Map.Field;

namespace Cloudlift.Game.Map.Ground;

/// Its object is away until the clouds over its cell have gone: it comes into sight as they thin out.
/// Roofs and treetops are there when they stick out far enough.
public sealed class HideUnderClouds(MapCell tilePos, bool isTall = false) : Component
{
    /// Seconds in which the clouds before it thin out.
    const float Appears = 0.5f;

    [Inject] readonly CloudTilemapController clouds = null!;

    bool sticksOut;

    public bool IsTall { get; } = isTall;
    public MapCell TilePos => tilePos;

    /// The clouds themselves know, also which of them are parting.
    public void StickOut(bool isInSight, CloudRegion? parting)
    {
        sticksOut = isInSight;
        Show(parting);
    }

    protected override void Created()
    {
        clouds.OnOpenCloudRegion += Show;
        Show(null);
    }

    protected override void Destroyed() => clouds.OnOpenCloudRegion -= Show;

    void Show(CloudRegion? parting)
    {
        var isThere = sticksOut || !clouds.IsCovered(tilePos);
        if (isThere == Object.Active)
            return;
        Object.Active = isThere;
        if (isThere && parting != null)
            Run(Come(parting.PartsAfter(ExplorationTilePosition.CellCenterToWorld(tilePos))));
    }

    IEnumerator<Wait> Come(float after)
    {
        var picture = Object.Need<SpriteRenderer>();
        for (var passed = -after; passed < Appears; passed += Time.Delta)
        {
            picture.Opacity = Math.Max(0, passed / Appears);
            yield return Wait.Frame;
        }
        picture.Opacity = 1;
    }
}
