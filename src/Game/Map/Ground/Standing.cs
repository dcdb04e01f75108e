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
    public static SceneObject Shadow(Sprite? shadow)
    {
        var picture = new SpriteRenderer(shadow) { SortingOrder = MapOrder.Shade };
        Darken(picture);
        return new("Shadow", picture) { Scale = new Vector2(Size) };
    }

    public static void Darken(SpriteRenderer shadow) => (shadow.Fill, shadow.Opacity) = (Color.Parse("#1f3f66"), 0.62f);

    internal static SceneObject Thing(Pictures pictures, string name, GameLevelSettings.DecorPlace place) =>
        Picture(pictures[name], place, MapOrder.Standing, LayerMask.Default);

    internal static SceneObject Picture(Sprite picture, GameLevelSettings.DecorPlace place, int order, LayerMask seenBy) =>
        new(place.Picture, new SpriteRenderer(picture) { SortingOrder = order, FlipX = place.Flip, SeenBy = seenBy })
        {
            Position = CorrectionZHelper.GetZCorrection(place.Position),
            Scale = new Vector2(Size * place.Size),
        };
}
