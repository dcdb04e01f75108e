using System.Collections.Concurrent;
using System.Numerics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Mathematics;
using Cloudlift.Game.Map.Field;

namespace Cloudlift.Game.Map.Ground;

/// Smooth outlines around hexagonal cells, as two small textures for the shaders of land and sea.
public sealed class IslandShape
{
    /// How much shorter the ground looks from front to back, and how far the rim goes beyond the cells.
    const float Slant = 0.628f, Rim = 1;

    const int PerUnit = 16;

    /// In units of the screen, as the land's shader paints them.
    const float Cliff = 0.34f;

    /// Nearer to the shore than this a square of the shape may have both land and sea.
    const float SoftEdge = 0.1f;

    /// What lies further away than this (in units) changes neither a shore nor the colour of the ground.
    const float FarFromShore = 3.4f, FarFromGround = 2.3f, FarFromWay = 2.1f;

    /// Half as wide as a path, how softly paths run into each other, and how far apart the steps are that tread them.
    const float PathWidth = 0.21f, PathBlend = 0.28f, StepLength = 0.25f;

    /// By the ground that they were measured from. Nobody waits for an island again that somebody still holds.
    static readonly ConcurrentDictionary<string, WeakReference<IslandShape>> measured = new();

    readonly GroundKind[] kinds;
    readonly Vector2[] centres;
    readonly List<Step>[] steps;
    readonly CellRect cells;

    public static IslandShape Of(GameLevelSettings settings)
    {
        var ground = string.Join('\n', settings.Ground.Select(row => string.Concat(row.Select(letter => (char)('0' + settings.KindOf(letter))))));
        if (measured.TryGetValue(ground, out var known) && known.TryGetTarget(out var shape))
            return shape;
        measured[ground] = new(shape = new(settings));
        return shape;
    }

    IslandShape(GameLevelSettings settings)
    {
        cells = settings.AllCells;
        kinds = new GroundKind[cells.Width * cells.Height];
        foreach (var (cell, letter) in GameLevelSettings.Cells(settings.Ground))
            kinds[cells.IndexOf(cell)] = settings.KindOf(letter);

        centres = new Vector2[kinds.Length];
        for (var y = 0; y < cells.Height; y++)
            for (var x = 0; x < cells.Width; x++)
                centres[cells.IndexOf(new(x, y))] = ExplorationTilePosition.CellCenterToWorld(new(x, y)) / new Vector2(1, Slant);

        steps = TreadPaths();

        var box = settings.Box;
        Area = new(box.X - Rim, box.Y - Rim, box.Width + 2 * Rim, box.Height + 2 * Rim);
        var (w, h) = ((int)(Area.Width * PerUnit), (int)(Area.Height * PerUnit));
        byte[] land = new byte[w * h * 4], ways = new byte[w * h * 4];
        Parallel.For(0, h, y =>
        {
            for (var x = 0; x < w; x++)
                Measure(new(Area.X + (x + 0.5f) / PerUnit, Area.Top - (y + 0.5f) / PerUnit), land.AsSpan((y * w + x) * 4, 4), ways.AsSpan((y * w + x) * 4, 4));
        });
        (Land, Ways, Coast) = (Texture.FromPixels("Land", w, h, land), Texture.FromPixels("Ways", w, h, ways),
            Texture.FromPixels("Coast", w, h, CoastOf(land, w, h, Ground = new(w, h))));
    }

    /// The part of the world that both textures show.
    public Rect Area { get; }

    /// Red and green: the distance to the shore, from 2 units out at sea to 2 units inland. Blue: beach.
    public Texture Land { get; }

    /// Red, and more finely blue: the distance to the edge of paths. Green: of paved squares.
    public Texture Ways { get; }

    /// How far out at sea, from the foot of the cliffs: red up to half a unit, which is where it has to be exact, green up to two.
    /// Blue: how high the cliffs are.
    public Texture Coast { get; }

    /// Where land hides the sea, cliffs included.
    public Coverage Ground { get; }

    /// For shaders: left, top, width, height.
    public Vector4 AreaOfShaders => new(Area.X, Area.Top, Area.Width, Area.Height);

    public GroundKind KindAt(MapCell cell) => cells.Contains(cell) ? kinds[cells.IndexOf(cell)] : GroundKind.Water;

    /// A square for each unit in which there is sea: the rest need not be drawn under the land.
    public Mesh Sea()
    {
        var mesh = new Mesh();
        var (w, h) = (Land.Width, Land.Height);
        for (var y = 0; y < h; y += PerUnit)
            for (var x = 0; x < w; x += PerUnit)
            {
                var (right, low) = (Math.Min(x + PerUnit, w), Math.Min(y + PerUnit, h));
                if (!HasSea(x, y, right, low))
                    continue;
                int Corner(int u, int v) => mesh.Add(new(new((float)u / PerUnit, -(float)v / PerUnit), new((float)u / w, (float)v / h)));
                var (a, b, c, d) = (Corner(x, y), Corner(right, y), Corner(right, low), Corner(x, low));
                mesh.AddTriangle(a, b, c);
                mesh.AddTriangle(a, c, d);
            }
        return mesh;
    }

    /// Whether there is any land in this part of the world.
    public bool HasLand(Rect part) => Any(part, red => red > 110);

    /// All around the map, for whoever looks from very far away: the water goes on.
    public Mesh FarSea(float width)
    {
        var mesh = new Mesh();
        Add(-width, -width, Area.Width + width, 0);
        Add(-width, Area.Height, Area.Width + width, Area.Height + width);
        Add(-width, 0, 0, Area.Height);
        Add(Area.Width, 0, Area.Width + width, Area.Height);
        return mesh;

        void Add(float left, float top, float right, float low)
        {
            int Corner(float x, float y) => mesh.Add(new(new(x, -y), new(x / Area.Width, y / Area.Height)));
            var (a, b, c, d) = (Corner(left, top), Corner(right, top), Corner(right, low), Corner(left, low));
            mesh.AddTriangle(a, b, c);
            mesh.AddTriangle(a, c, d);
        }
    }

    bool HasSea(int left, int top, int right, int low)
    {
        for (var y = top; y < low; y++)
            for (var x = left; x < right; x++)
                if (Land.Pixels![(y * Land.Width + x) * 4] < 136)
                    return true;
        return false;
    }

    bool Any(Rect part, Func<byte, bool> isMeant)
    {
        var (left, right) = (Math.Max(0, (int)((part.X - Area.X) * PerUnit)), Math.Min(Land.Width, (int)((part.Right - Area.X) * PerUnit)));
        var (top, low) = (Math.Max(0, (int)((Area.Top - part.Top) * PerUnit)), Math.Min(Land.Height, (int)((Area.Top - part.Y) * PerUnit)));
        for (var y = top; y < low; y++)
            for (var x = left; x < right; x++)
                if (isMeant(Land.Pixels![(y * Land.Width + x) * 4]))
                    return true;
        return false;
    }

    /// A spot of a path, and how much of it runs there.
    readonly record struct Step(Vector2 At, float Share);

    /// Paths are curves that turn inside their cells and cross from one to the next in the middle. By cell.
    List<Step>[] TreadPaths()
    {
        var bends = (Vector2[])centres.Clone();
        // What zigzags along the cells is pulled straight; ends and squares hold it.
        for (var pull = 0; pull < 3; pull++)
        {
            var before = (Vector2[])bends.Clone();
            for (var i = 0; i < kinds.Length; i++)
                if (kinds[i] == GroundKind.Path && WaysFrom(i) is { Length: > 1 } ways)
                    bends[i] = Vector2.Lerp(before[i], ways.Aggregate(Vector2.Zero, (sum, next) => sum + before[next]) / ways.Length, 0.5f);
        }

        var trodden = new List<Step>[kinds.Length];
        for (var i = 0; i < kinds.Length; i++)
        {
            trodden[i] = [];
            if (kinds[i] is not (GroundKind.Path or GroundKind.Square))
                continue;
            var ways = WaysFrom(i);
            for (var a = 0; a < ways.Length; a++)
                if (kinds[i] == GroundKind.Square)
                    Tread(trodden[i], (bends[i] + bends[ways[a]]) / 2, (3 * bends[i] + bends[ways[a]]) / 4, bends[i], 1);
                else if (ways.Length == 1)
                    // It goes on under whatever stands at its end.
                    Tread(trodden[i], (bends[i] + bends[ways[a]]) / 2, bends[i], Vector2.Lerp(bends[ways[a]], bends[i], 1.7f), 1);
                else
                    for (var b = 0; b < a; b++)
                        Tread(trodden[i], (bends[i] + bends[ways[a]]) / 2, bends[i], (bends[i] + bends[ways[b]]) / 2, 1f / (ways.Length - 1));
        }
        return trodden;
    }

    static void Tread(List<Step> steps, Vector2 from, Vector2 bend, Vector2 to, float share)
    {
        var length = Vector2.Distance(from, bend) + Vector2.Distance(bend, to);
        var count = (int)MathF.Ceiling(length / StepLength);
        for (var i = 0; i < count; i++)
        {
            var t = (i + 0.5f) / count;
            steps.Add(new(Vector2.Lerp(Vector2.Lerp(from, bend, t), Vector2.Lerp(bend, to, t), t), share * length / (count * StepLength)));
        }
    }

    /// Where paths lead from this cell; from a square only those that leave it.
    int[] WaysFrom(int index) =>
    [
        .. Vector2IntHelper.GetAdjacentXY(cells.CellOf(index))
            .Where(next => KindAt(next) == GroundKind.Path || KindAt(next) == GroundKind.Square && kinds[index] == GroundKind.Path)
            .Select(cells.IndexOf),
    ];

    /// Shores and squares are merged discs around their cells. Distances are those on the ground itself.
    void Measure(Vector2 world, Span<byte> land, Span<byte> ways)
    {
        var p = new Vector2(world.X, world.Y / Slant);
        // Coasts and paths swing a little, so that no hexagon shows.
        var q = p + 0.15f * new Vector2(MathF.Sin(p.Y * 2.1f + 1) + 0.5f * MathF.Sin(p.Y * 4.7f + p.X),
            MathF.Sin(p.X * 1.9f) + 0.5f * MathF.Sin(p.X * 4.3f + p.Y * 1.3f));
        float shore = 1e-12f, beach = 0, all = 0.0001f, trail = 1e-12f, stones = 1e-9f;
        var walked = Vector2.Lerp(p, q, 0.4f);
        var middle = ExplorationTilePosition.WorldToCell(world);
        for (var y = Math.Max(middle.Y - 4, 0); y <= Math.Min(middle.Y + 4, cells.Height - 1); y++)
            for (var x = Math.Max(middle.X - 4, 0); x <= Math.Min(middle.X + 4, cells.Width - 1); x++)
            {
                var index = cells.IndexOf(new(x, y));
                var (kind, centre) = (kinds[index], centres[index]);
                var away = Vector2.DistanceSquared(q, centre);
                if (kind == GroundKind.Water || away > FarFromShore * FarFromShore)
                    continue;
                shore += MathF.Exp((0.5f - MathF.Sqrt(away)) / 0.26f);
                if (away < FarFromGround * FarFromGround)
                {
                    var near = MathF.Exp(-away * 3.2f);
                    all += near;
                    if (kind == GroundKind.Sand)
                        beach += near;
                }
                if (away > FarFromWay * FarFromWay)
                    continue;
                if (kind == GroundKind.Square)
                    stones += MathF.Exp(-away / 0.7f);
                foreach (var step in steps[index])
                    trail += step.Share * MathF.Exp(-Vector2.DistanceSquared(walked, step.At) / (PathBlend * PathBlend));
            }
        // So much there is in the middle of a straight path, and it fades with the distance.
        const float Middle = PathBlend * 1.7725f / StepLength;
        var path = PathWidth - PathBlend * MathF.Sqrt(MathF.Max(0, MathF.Log(Middle / trail)));
        // Half a cell beyond the outermost ones a square ends, and paths run into it.
        var square = MathF.Log(stones / 1.1f) / 1.7f;
        path = 0.09f * MathF.Log(MathF.Exp(path / 0.09f) + MathF.Exp(square / 0.09f));
        var (toShore, toPath) = (Fine(0.26f * MathF.Log(shore) / 4), Fine(path / 1.5f));
        (land[0], land[1], land[2], land[3]) = ((byte)(toShore >> 8), (byte)toShore, Share(beach / all), 255);
        (ways[0], ways[1], ways[2], ways[3]) = ((byte)(toPath >> 8), Share(square / 1.5f + 0.5f), (byte)toPath, 255);
    }

    /// Cliffs hang down from where the land ends.
    static byte[] CoastOf(byte[] land, int w, int h, Coverage ground)
    {
        var coast = new byte[land.Length];
        Parallel.For(0, h, y =>
        {
            for (var x = 0; x < w; x++)
            {
                var at = (y * w + x) * 4;
                var beach = Math.Clamp((land[at + 2] / 255f - 0.25f) / 0.35f, 0, 1);
                var height = 1 - beach * beach * (3 - 2 * beach);
                var above = Math.Max(0, y - height * Cliff * PerUnit);
                var row = (int)above;
                var distance = -Math.Max(Shore(x, y), float.Lerp(Shore(x, row), Shore(x, Math.Min(row + 1, h - 1)), above - row));
                (coast[at], coast[at + 1], coast[at + 2], coast[at + 3]) = (Share(distance * 2), Share(distance / 2), Share(height), 255);
                ground.Row(y)[x] = distance switch { < -SoftEdge => Coverage.Colour, > SoftEdge => Coverage.Gaps, _ => Coverage.Colour | Coverage.Gaps };
            }
        });
        return coast;

        float Shore(int x, int y) => ((land[(y * w + x) * 4] << 8 | land[(y * w + x) * 4 + 1]) / 65535f - 0.5f) * 4;
    }

    /// Two bytes: one would make steps.
    static int Fine(float distance) => (int)(Math.Clamp(distance + 0.5f, 0, 1) * 65535);
    static byte Share(float value) => (byte)Math.Clamp(value * 255 + 0.5f, 0, 255);
}
