using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Mathematics;
using Cloudlift.Engine.Routines;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Map.Field;

namespace Cloudlift.Game.Map.Ground;

/// Something that may lie under clouds.
public interface IUnderClouds
{
    /// They have changed: because this region is parting, if any.
    void FollowClouds(CloudRegion? parting);
}

/// Its object is away until the clouds over its cell have gone. Roofs and treetops are there when they stick out far enough.
public sealed class HideUnderClouds(MapCell tilePos, bool isTall = false) : Component, IUnderClouds
{
    /// Seconds in which clouds thin out over what they have hidden.
    const float ThinningOut = 0.5f;

    [Inject] readonly CloudTilemapController clouds = null!;

    public bool IsTall { get; } = isTall;
    public MapCell TilePos => tilePos;

    /// The clouds themselves know.
    public bool SticksOut { private get; set; }

    protected override void Created() => FollowClouds(null);

    public void FollowClouds(CloudRegion? parting)
    {
        var isThere = SticksOut || !clouds.IsCovered(tilePos);
        if (isThere == Object.Active)
            return;
        Object.Active = isThere;
        if (parting != null && Object.ActiveInTree) // it may be yet to come
            Run(ComeOut(parting, tilePos, Object.Need<SpriteRenderer>()));
    }

    /// Into sight, when the clouds part over it.
    internal static IEnumerator<Wait> ComeOut(CloudRegion parting, MapCell cell, params SpriteRenderer[] pictures)
    {
        var full = Array.ConvertAll(pictures, picture => picture.Opacity);
        var time = pictures[0].Time;
        try
        {
            for (var passed = -parting.PartsAfter(ExplorationTilePosition.CellCenterToWorld(cell)); passed < ThinningOut; passed += time.Delta)
            {
                Show(Math.Max(0, passed / ThinningOut));
                yield return Wait.Frame;
            }
        }
        finally { Show(1); } // other clouds may gather over it meanwhile

        void Show(float share)
        {
            for (var i = 0; i < pictures.Length; i++)
                pictures[i].Opacity = full[i] * share;
        }
    }
}
