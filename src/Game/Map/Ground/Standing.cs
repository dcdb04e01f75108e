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

    /// What is lower than this is hidden by a cloud that lies over it.
    public const float CloudHeight = 1.25f;

    /// What a thing or a person throws on the ground.
    public static SceneObject Shadow(Sprite? shadow)
    {
        var picture = new SpriteRenderer(shadow) { SortingOrder = MapOrder.Shade };
        Darken(picture);
        return new("Shadow", picture) { Scale = new Vector2(Size) };
    }

    public static void Darken(SpriteRenderer shadow) => (shadow.Fill, shadow.Opacity) = (Color.Parse("#1f3f66"), 0.62f);

    /// On the water rings take the place of a shadow.
    internal static SceneObject Ripples(Sprite ripple, GameLevelSettings.DecorPlace place, float width)
    {
        var rings = new SceneObject("Ripples") { Position = new(place.Position + new Vector2(0, 0.02f), 0) };
        for (var i = 0; i < 2; i++)
            rings.Add(new SceneObject("Ring", new SpriteRenderer(ripple) { SortingOrder = MapOrder.Shade, Tint = Color.Parse("#f2ffff"), Opacity = 0.55f - 0.2f * i })
            {
                Scale = new Vector2(1, 0.55f) * (width * Size * place.Size * (0.62f + 0.22f * i)),
            });
        return rings;
    }

    internal static SceneObject Picture(Sprite picture, GameLevelSettings.DecorPlace place, int order, LayerMask seenBy) =>
        new(place.Picture, new SpriteRenderer(picture) { SortingOrder = order, FlipX = place.Flip, SeenBy = seenBy })
        {
            Position = CorrectionZHelper.GetZCorrection(place.Position),
            Scale = new Vector2(Size * place.Size),
        };
}
