using System.Numerics;
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Mathematics;
using Cloudlift.Game.Map.Field;

namespace Cloudlift.Checks;

/// A picture as it stands on an island. Its owner is the thing that one edits; some have none.
public sealed record MapPicture(string Name, object? Owner, float Z, Vector3 Min, Vector3 Max)
{
    public override string ToString() => Name;
}

/// What the eye finds odd on an island: pictures that overlap at one depth, so that nothing says which lies over which, and long footprints.
public static class LevelToolsHelper
{
    /// Depths are compared in thousandths.
    const float ZPosAccuracy = 1000;

    /// What reaches further into the depth than this lies flat, and hides nothing.
    const float MaxZDepth = 0.4f;

    /// Share: so much of the smaller one has to be covered.
    public static void CheckZPositions(IReadOnlyList<MapPicture> sprites, float share, bool skipSameOwner, out List<List<object>> groups)
    {
        groups = [];
        foreach (var sameDepth in sprites.GroupBy(sprite => MathF.Round(sprite.Z * ZPosAccuracy)))
            CheckSpriteBoundsCrossing([.. sameDepth], groups, share, skipSameOwner);
    }

    static void CheckSpriteBoundsCrossing(MapPicture[] sprites, List<List<object>> groups, float share, bool skipSameOwner)
    {
        for (var i = 0; i + 1 < sprites.Length; i++)
            if (CheckIntersectSprites(sprites[i], sprites.AsSpan(i + 1), share, skipSameOwner) is { } group
                && !groups.Any(known => known.Count == group.Count && group.TrueForAll(known.Contains)))
                groups.Add(group);
    }

    static List<object>? CheckIntersectSprites(MapPicture sprite, ReadOnlySpan<MapPicture> others, float share, bool skipSameOwner)
    {
        if (IsFlat(sprite) || sprite.Owner is not { } owner)
            return null;
        var (front, group) = (Front(sprite), default(List<object>));
        foreach (var other in others)
        {
            var smaller = Math.Min(Square(front), Square(Front(other)));
            if (IsFlat(other) || other.Min.Z > sprite.Max.Z || other.Max.Z < sprite.Min.Z
                || smaller <= 0 || IntersectionSquare(front, Front(other)) / smaller < share
                || skipSameOwner && (other.Owner ?? other).Equals(owner))
                continue;
            (group ??= [owner]).Add(other.Owner ?? other);
        }
        return group;
    }

    static bool IsFlat(MapPicture sprite) => sprite.Max.Z - sprite.Min.Z > MaxZDepth;
    static Rect Front(MapPicture sprite) => new(sprite.Min.X, sprite.Min.Y, sprite.Max.X - sprite.Min.X, sprite.Max.Y - sprite.Min.Y);
    static float Square(Rect area) => area is { Width: > 0, Height: > 0 } ? area.Width * area.Height : 0;

    static float IntersectionSquare(Rect a, Rect b)
    {
        var (x, y) = (Math.Max(a.X, b.X), Math.Max(a.Y, b.Y));
        return Square(new(x, y, Math.Min(a.X + a.Width, b.X + b.Width) - x, Math.Min(a.Y + a.Height, b.Y + b.Height) - y));
    }

    public static void LogZPositions(IReadOnlyList<List<object>> groups)
    {
        Log.Error($"-------Crossing object same z, count: {groups.Sum(group => group.Count)}  ---------");
        foreach (var group in groups)
        {
            Log.Error($"-------Crossing group same z, count: {group.Count}  ---------");
            for (var i = 0; i < group.Count; i++)
                Log.Error($"[{i}]: Object: <b>{group[i]}</b>");
        }
    }

    /// Those that are more than twice as long as wide, with the length and width in cells along the grid's diagonals.
    public static IEnumerable<(ObjectTileSize Thing, CellRect Size)> CheckObjectsAspectRatio(IEnumerable<ObjectTileSize> footprints)
    {
        var origin = ExplorationTilePosition.CellCenterToWorld(default);
        var (right, left) = (ExplorationTilePosition.CellCenterToWorld(new(0, -1)) - origin, ExplorationTilePosition.CellCenterToWorld(new(-1, -1)) - origin);
        var tileSize = right.Length();
        foreach (var thing in footprints)
        {
            var points = HexTileSizeHelper.GetCellsPositions(thing.Cell, thing.ObjectTiles).ConvertAll(ExplorationTilePosition.CellCenterToWorld);
            var (a, b) = (BoundingBoxForAxis(points, Vector2.Normalize(right), tileSize), BoundingBoxForAxis(points, Vector2.Normalize(left), tileSize));
            var longer = AspectRatio(a) > AspectRatio(b) ? a : b;
            if (!IsCorrectAspectRatio(longer))
                yield return (thing, longer);
        }
    }

    public static CellRect BoundingBoxForAxis(IReadOnlyList<Vector2>? points, Vector2 axis, float tileSize)
    {
        if (points is null or [])
            return default;
        var (min, max) = (Vector2.Zero, Vector2.Zero);
        foreach (var point in points)
        {
            var away = point - points[0];
            var at = new Vector2(Vector2.Dot(away, axis), Vector2.Dot(away, new(-axis.Y, axis.X)));
            (min, max) = (Vector2.Min(min, at), Vector2.Max(max, at));
        }
        var size = (max - min) / tileSize;
        return new(0, 0, (int)MathF.Round(size.X) + 1, (int)MathF.Round(size.Y) + 1);
    }

    static float AspectRatio(CellRect size) => size.Width < size.Height ? (float)size.Height / size.Width : (float)size.Width / size.Height;

    public static bool IsCorrectAspectRatio(CellRect size) => size is not ({ Width: 0 } or { Height: 0 })
        && (size is { Width: <= 2, Height: < 3 } || (size.Height < size.Width ? size.Width < 2 * size.Height : size.Height < 2 * size.Width));
}
