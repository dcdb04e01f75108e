using System.Numerics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Map.Field;

namespace Cloudlift.Game.Map.Ground;

/// How the pictures of things and people stand on the ground.
public static class Standing
{
    /// They are drawn at one scale for each other; the map shows them smaller.
    public const float Size = 0.8f;

    /// What a thing or a person throws on the ground.
    public static SceneObject Shadow(Sprite? shadow) => new("Shadow",
        new SpriteRenderer(shadow) { SortingOrder = MapOrder.Shade, Fill = Color.Parse("#1f3f66"), Opacity = 0.62f }) { Scale = new Vector2(Size) };
}
