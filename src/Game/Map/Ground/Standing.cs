using System.Numerics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Drawing.Particles;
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

    public const float ShadowOpacity = 0.62f;

    public static void Darken(SpriteRenderer shadow) => (shadow.Fill, shadow.Opacity) = (Color.Parse("#1f3f66"), ShadowOpacity);

    /// On the water rings take the place of a shadow.
    internal static SceneObject Ripples(Sprite ripple, GameLevelSettings.DecorPlace place, float width)
    {
        var rings = new SceneObject("Ripples") { Position = new(place.Position + new Vector2(0, 0.02f), 0) };
        for (var i = 0; i < 2; i++)
            rings.Add(new SceneObject("Ring",
                new SpriteRenderer(ripple) { SortingOrder = MapOrder.Shade, Tint = Color.Parse("#f2ffff"), Opacity = 0.55f - 0.2f * i })
            {
                Scale = new Vector2(1, 0.55f) * (width * Size * place.Size * (0.62f + 0.22f * i)),
            });
        return rings;
    }

    /// Small things that fly out of something's middle. Place: of its bounds, with the depth at which they are seen.
    public static void Burst(SceneObject on, Sprite picture, Vector3 place, Vector2 room, int count,
        Color tint, float size, float speed, float glow = 0, float falls = 0)
    {
        var burst = new SceneObject("Burst", new ParticleSystem(picture)
        {
            Bursts = [(0, count)], Duration = 0.1f, Lifetime = (0.4f, 0.9f), Speed = (speed * 0.4f, speed),
                Size = (size * 0.6f, size), Rotation = (0, 360), Spin = (-90, 90), Drag = 2, Gravity = new(0, -falls),
            Shape = new(new Vector2(room.X, room.Y * 0.6f) * 0.7f), OpacityOverLife = new((0, 0.9f), (0.4f, 0.8f), (1, 0)),
            SizeOverLife = new((0, 0.6f), (1, 1.3f)), Tints = (tint, tint), Glow = glow, SortingOrder = MapOrder.Standing,
        }) { Position = place };
        on.Add(burst);
        burst.Destroy(1.2f);
    }

    internal static SceneObject Picture(Sprite picture, GameLevelSettings.DecorPlace place, int order, LayerMask seenBy) =>
        new(place.Picture, new SpriteRenderer(picture) { SortingOrder = order, FlipX = place.Flip, SeenBy = seenBy })
        {
            Position = CorrectionZHelper.GetZCorrection(place.Position),
            Scale = new Vector2(Size * place.Size),
        };
}
