using System.Numerics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Mathematics;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Map.Field;

namespace Cloudlift.Game.Map.Ground;

/// Where somebody could stand and be seen: whatever stands on the island hides who is behind it.
public sealed class Sight
{
    /// Knees, face and hat of somebody, and both sides, from their feet.
    static readonly Vector2[] somebody = [new(0, 0.2f), new(0, 0.55f), new(0, 0.85f), new(-0.25f, 0.4f), new(0.25f, 0.4f), new(-0.25f, 0.65f), new(0.25f, 0.65f)];

    readonly List<(SceneObject Thing, SpriteRenderer Picture)> standing = [];

    /// With its picture on it.
    public void Add(SceneObject thing) => standing.Add((thing, thing.Need<SpriteRenderer>()));

    /// Something else stands before who stands there, if only before a part of them.
    public bool IsHidden(Vector2 place)
    {
        foreach (var (thing, picture) in standing)
            if (thing is { IsAlive: true, ActiveInTree: true } && picture is { Sprite: not null, SortingOrder: MapOrder.Standing } && thing.WorldPosition.Y < place.Y)
            {
                var bounds = BoundsOf(thing);
                foreach (var part in somebody)
                    if (IsSolid(picture, bounds, place + part))
                        return true;
            }
        return false;
    }

    /// By the picture itself as soon as it is unpacked.
    static bool IsSolid(SpriteRenderer picture, Rect bounds, Vector2 at)
    {
        if (!bounds.Contains(at))
            return false;
        var sprite = picture.Sprite!;
        if (sprite.Texture.Coverage is not { } coverage)
            return Lies(at, bounds);
        var (across, down) = ((at.X - bounds.X) / bounds.Width, (bounds.Top - at.Y) / bounds.Height);
        var (left, top, right, bottom) = (sprite.Picture.X, sprite.Picture.Y, sprite.Picture.Z, sprite.Picture.W);
        var (column, row) = (float.Lerp(left, right, picture.FlipX ? 1 - across : across) * coverage.Columns, float.Lerp(top, bottom, down) * coverage.Rows);
        return coverage.Row(Math.Min((int)row, coverage.Rows - 1))[Math.Min((int)column, coverage.Columns - 1)] == Coverage.Colour;
    }

    /// In the ellipse that fills its picture.
    internal static bool Lies(Vector2 at, Rect bounds) => ((at - bounds.Centre) / (bounds.Size / 2)).LengthSquared() < 1;

    internal static Rect BoundsOf(SceneObject thing)
    {
        var bounds = thing.Need<SpriteRenderer>().Bounds;
        return Rect.Around(new Vector2(thing.WorldPosition.X, thing.WorldPosition.Y) + bounds.Centre * thing.WorldScale, bounds.Size * thing.WorldScale);
    }
}
