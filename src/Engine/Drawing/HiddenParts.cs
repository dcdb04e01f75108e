using System.Numerics;
using Cloudlift.Engine.Mathematics;

namespace Cloudlift.Engine.Drawing;

/// Leaves away what nobody sees of a picture: whatever lies under something solid, and empty corners. Upright quads are cut
/// between pixels, so the rest looks as before.
sealed class HiddenParts
{
    /// The target is looked at in squares of so many pixels.
    public const int Square = 8;

    /// One more quad costs as much as painting so many squares.
    const int WorthAQuad = 8;

    /// In squares of the target. After the parts of a quad stands how many there are.
    readonly record struct Part(int Left, int Low, int Right, int Top);

    const int Whole = -1;

    int columns, rows;
    bool[] hidden = [];

    /// The part of the target that is painted, when it isn't the whole.
    Part? painted;

    /// Of a row of the target: what the quad has there, for its picture's squares; and which of them lie under each square of the target.
    byte[] line = [];
    (int From, int To)[] under = [];

    /// What is seen in a row of the target.
    (int From, int End)[] runs = [];

    Part[] parts = new Part[1024];
    int count;

    /// Of the quad that is looked at: what its picture has in each square, if that is known, whether it hides what lies below, and its edges.
    Coverage? coverage;
    bool hides;
    Scale down;
    Vector2 min, max;

    /// Then the lists of one target come one after the other, the uppermost first. Of a part, its edges lie between squares.
    public void Begin(Vector2 targetSize, Rect? part)
    {
        (columns, rows) = ((int)MathF.Ceiling(targetSize.X / Square), (int)MathF.Ceiling(targetSize.Y / Square));
        if (hidden.Length < columns * rows)
            hidden = new bool[columns * rows];
        if (under.Length < columns)
            (under, runs) = (new (int, int)[columns], new (int, int)[columns]);
        painted = null;
        if (part is not { } only)
        {
            Array.Clear(hidden);
            return;
        }
        Array.Fill(hidden, true);
        var inside = new Part((int)only.X / Square, (int)only.Y / Square, Math.Min((int)only.Right / Square, columns), Math.Min((int)only.Top / Square, rows));
        for (var y = inside.Low; y < inside.Top; y++)
            hidden.AsSpan(y * columns + inside.Left, inside.Right - inside.Left).Clear();
        painted = inside;
    }

    /// Writes what can be seen of one list into the other.
    public void Remove(DrawList from, DrawList to)
    {
        count = 0;
        var commands = from.Commands;
        for (var i = commands.Length - 1; i >= 0; i--)
        {
            var quads = from.QuadsOf(commands[i]);
            for (var at = quads.Length - 4; at >= 0; at -= 4)
                Look(quads.Slice(at, 4), commands[i]);
        }
        to.BeginLike(from);
        foreach (ref readonly var command in commands)
        {
            to.GoOnLike(command);
            var quads = from.QuadsOf(command);
            if (quads.IsEmpty)
                to.Copy(from, command);
            for (var at = 0; at < quads.Length; at += 4)
                Take(quads.Slice(at, 4), to);
        }
    }

    void Look(ReadOnlySpan<Vertex> quad, in DrawCommand command)
    {
        var area = Under(quad);
        var isOutside = false;
        if (painted is { } part)
        {
            area = new(Math.Max(area.Left, part.Left), Math.Max(area.Low, part.Low), Math.Min(area.Right, part.Right), Math.Min(area.Top, part.Top));
            isOutside = area.Left >= area.Right || area.Low >= area.Top;
        }
        if (isOutside || IsHidden(area))
            Add(new(0, 0, 0, 0));
        else if (IsUpright(quad, area))
            Cut(quad, command, area);
        else
            Add(new(Whole, 0, 0, 0));
    }

    /// Takes note of every square in which something can be seen of these corners, and of what lies under them from now on.
    /// Those of a quad may hide something.
    public void See(ReadOnlySpan<Vertex> corners, bool isQuad, in DrawCommand command, SeenSquares seen)
    {
        var area = Under(corners);
        if (command.Clip is { } clip)
            area = new(Math.Max(area.Left, (int)(clip.X / Square)), Math.Max(area.Low, (int)(clip.Y / Square)),
                Math.Min(area.Right, (int)(clip.Right / Square) + 1), Math.Min(area.Top, (int)(clip.Top / Square) + 1));
        var isKnown = isQuad && IsUpright(corners, area);
        if (isKnown)
            Place(corners, command, area);
        for (var y = area.Low; y < area.Top && area.Left < area.Right; y++)
        {
            var row = hidden.AsSpan(y * columns, columns);
            var first = row[area.Left..area.Right].IndexOf(false);
            if (first < 0)
                continue;
            if (isKnown && coverage is not null)
                PutTogether(coverage, down.Under(y), area);
            var isInside = isKnown && IsInside(y);
            for (var x = area.Left + first; x < area.Right; x++)
                if (isKnown ? Shows(row, x, isInside) : !row[x])
                    seen.Add(x, y);
        }
    }

    /// The squares that it touches.
    Part Under(ReadOnlySpan<Vertex> corners)
    {
        (min, max) = (corners[0].Place, corners[0].Place);
        foreach (ref readonly var corner in corners[1..])
            (min, max) = (Vector2.Min(min, corner.Place), Vector2.Max(max, corner.Place));
        return new(Math.Max(0, (int)(min.X / Square)), Math.Max(0, (int)(min.Y / Square)),
            Math.Min(columns, (int)MathF.Ceiling(max.X / Square)), Math.Min(rows, (int)MathF.Ceiling(max.Y / Square)));
    }

    bool IsHidden(Part area)
    {
        for (var y = area.Low; y < area.Top; y++)
            if (area.Left >= area.Right || hidden.AsSpan(y * columns + area.Left, area.Right - area.Left).Contains(false))
                return false;
        return area.Low < area.Top;
    }

    bool IsUpright(ReadOnlySpan<Vertex> quad, Part area)
    {
        var (a, b, c, d) = (quad[0].Place, quad[1].Place, quad[2].Place, quad[3].Place);
        return min.X < max.X && min.Y < max.Y && area.Left < area.Right && area.Low < area.Top
            && a.Y == b.Y && b.X == c.X && c.Y == d.Y && d.X == a.X && IsEven(quad);
    }

    static bool IsEven(ReadOnlySpan<Vertex> quad) =>
        quad[0].Picture.Y == quad[1].Picture.Y && quad[1].Picture.X == quad[2].Picture.X
            && quad[2].Picture.Y == quad[3].Picture.Y && quad[3].Picture.X == quad[0].Picture.X
        && quad[0].Look.Equals(quad[1].Look) && quad[1].Look.Equals(quad[2].Look) && quad[2].Look.Equals(quad[3].Look);

    /// Finds out how the squares of its picture lie.
    void Place(ReadOnlySpan<Vertex> quad, in DrawCommand command, Part area)
    {
        coverage = command.Material == Material.Pictures && !command.Texture.Repeats ? command.Texture.Coverage : null;
        hides = coverage is not null && quad[0].Look.IsSolid;
        if (coverage is null)
            return;
        // Colours come from as far around a pixel as the picture is shrunk.
        var (from, to) = (quad[0], quad[2]);
        var size = new Vector2(command.Texture.Width, command.Texture.Height);
        var shrunk = Vector2.Abs((to.Picture - from.Picture) * size / (to.Place - from.Place));
        var margin = new Vector2(Math.Max(shrunk.X, shrunk.Y) is > 1.3f and var most ? 2.5f * most : 1) / size;
        var across = new Scale(from.Place.X, to.Place.X, from.Picture.X, to.Picture.X, margin.X, coverage.Columns);
        down = new(from.Place.Y, to.Place.Y, from.Picture.Y, to.Picture.Y, margin.Y, coverage.Rows);
        for (var x = area.Left; x < area.Right; x++)
            under[x] = across.Under(x);
    }

    bool IsInside(int y) => hides && y * Square >= min.Y && (y + 1) * Square <= max.Y;

    /// Whether one sees anything of it in this square, which it may hide from now on.
    bool Shows(Span<bool> row, int x, bool isInside)
    {
        var has = row[x] ? (byte)0 : coverage is null ? (byte)(Coverage.Colour | Coverage.Gaps) : In(under[x]);
        if ((has & Coverage.Colour) == 0)
            return false;
        row[x] = isInside && has == Coverage.Colour && x * Square >= min.X && (x + 1) * Square <= max.X;
        return true;
    }

    void Cut(ReadOnlySpan<Vertex> quad, in DrawCommand command, Part area)
    {
        Place(quad, command, area);
        var (first, open, needless) = (count, count, 0);
        for (var y = area.Low; y < area.Top; y++)
        {
            if (coverage is not null)
                PutTogether(coverage, down.Under(y), area);
            var isInside = IsInside(y);
            var row = hidden.AsSpan(y * columns, columns);
            var runCount = 0;
            for (var x = area.Left; x < area.Right; x++)
            {
                if (!Shows(row, x, isInside))
                {
                    needless++;
                    continue;
                }
                if (runCount > 0 && x - runs[runCount - 1].End < WorthAQuad)
                    runs[runCount - 1].End = x + 1;
                else
                    runs[runCount++] = (x, x + 1);
            }
            if (!GoOn(parts.AsSpan(open, count - open), runs.AsSpan(0, runCount), y))
            {
                open = count;
                for (var i = 0; i < runCount; i++)
                    Add(new(runs[i].From, y, runs[i].End, y + 1));
            }
        }
        if (needless < (count - first) * WorthAQuad)
        {
            count = first;
            Add(new(Whole, 0, 0, 0));
        }
        else
            Add(new(count - first, 0, 0, 0));
    }

    /// Makes the parts that end in the row below higher, and a little wider if need be: what is hidden or empty can be drawn as well.
    static bool GoOn(Span<Part> open, ReadOnlySpan<(int From, int End)> runs, int y)
    {
        if (open.Length != runs.Length)
            return false;
        var (waste, last) = (0, -1);
        for (var i = 0; i < runs.Length; i++)
        {
            var (part, run) = (open[i], runs[i]);
            waste += Math.Abs(part.Left - run.From) * (run.From < part.Left ? y - part.Low : 1)
                + Math.Abs(part.Right - run.End) * (run.End > part.Right ? y - part.Low : 1);
            if (part.Top != y || Math.Min(part.Left, run.From) < last)
                return false;
            last = Math.Max(part.Right, run.End);
        }
        if (waste > WorthAQuad * runs.Length)
            return false;
        for (var i = 0; i < runs.Length; i++)
            open[i] = new(Math.Min(open[i].Left, runs[i].From), open[i].Low, Math.Max(open[i].Right, runs[i].End), y + 1);
        return true;
    }

    void PutTogether(Coverage coverage, (int From, int To) lines, Part area)
    {
        var (from, to) = (Math.Min(under[area.Left].From, under[area.Right - 1].From), Math.Max(under[area.Left].To, under[area.Right - 1].To) + 1);
        if (line.Length < coverage.Columns)
            line = new byte[coverage.Columns];
        coverage.Row(lines.From)[from..to].CopyTo(line.AsSpan(from));
        for (var y = lines.From + 1; y <= lines.To; y++)
        {
            var more = coverage.Row(y);
            for (var x = from; x < to; x++)
                line[x] |= more[x];
        }
    }

    byte In((int From, int To) squares)
    {
        byte has = 0;
        for (var i = squares.From; i <= squares.To; i++)
            has |= line[i];
        return has;
    }

    void Add(Part part)
    {
        if (count == parts.Length)
            Array.Resize(ref parts, count * 2);
        parts[count++] = part;
    }

    /// The last quad that was looked at comes first.
    void Take(ReadOnlySpan<Vertex> quad, DrawList to)
    {
        var left = parts[--count].Left;
        if (left == Whole)
            to.Copy(quad);
        for (; left > 0; left--)
        {
            var part = parts[--count];
            to.Copy(quad, new Vector2(part.Left, part.Low) * Square, new Vector2(part.Right, part.Top) * Square);
        }
    }

    /// How the squares of a picture lie along one side of a quad.
    readonly struct Scale(float from, float to, float pictureFrom, float pictureTo, float margin, int squares)
    {
        readonly float start = (pictureFrom - from * (pictureTo - pictureFrom) / (to - from)) * squares,
            step = (pictureTo - pictureFrom) / (to - from) * squares * Square;

        public (int From, int To) Under(int square)
        {
            var (a, b) = (start + square * step, start + (square + 1) * step);
            return (Math.Clamp((int)(Math.Min(a, b) - margin * squares), 0, squares - 1), Math.Clamp((int)(Math.Max(a, b) + margin * squares), 0, squares - 1));
        }
    }
}
