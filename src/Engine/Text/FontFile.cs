/*
 * Turns a font file held in memory into glyph numbers, widths and outlines, reading straight from
 * its bytes. The constructor walks the table directory and keeps the positions of the tables
 * needed later. After that Font asks GlyphOf for a number first and hands it to WidthOf and
 * AddOutline, since those two know glyph numbers and not characters. An outline goes through
 * AddContours when the glyph is simple, or through AddParts, which comes back to AddOutline for
 * each part. Both ways end as straight lines appended to the caller's list.
 */
using System.Buffers.Binary;
using System.Numerics;
using System.Text;

namespace Cloudlift.Engine.Text;

/// Reads the letters of a TrueType file: which glyph stands for a character, how wide it is, its outline.
/// Measures are shares of the font size; y points up from the baseline.
sealed class FontFile
{
    /// <summary>
    /// Kept without a copy and read again whenever a letter is made, so the caller must not change
    /// the array afterwards.
    /// </summary>
    readonly byte[] data;
    readonly Dictionary<string, int> tables = [];
    /// <summary>
    /// Byte positions in the data, except widthCount and characterFormat.
    /// </summary>
    readonly int glyphs, locations, widths, widthCount, characters, characterFormat;
    readonly bool hasLongLocations;
    readonly float unit;

    public FontFile(byte[] data)
    {
        this.data = data;
        if (data.Length < 12 || U32(0) is not (0x00010000 or 0x74727565))
            throw new InvalidDataException("it is no TrueType font");
        try
        {
            // Directory entries take 16 bytes each after the 12 of the header: entry 1 begins at
            // 28, with its position at 36 and its length at 40.
            for (var i = 0; i < U16(4); i++)
            {
                var (name, from, length) = (Encoding.ASCII.GetString(data, 12 + 16 * i, 4), U32(12 + 16 * i + 8), U32(12 + 16 * i + 12));
                // Widened to long because the sum of two uints could wrap round and pass the test.
                // It also makes the cast to int below lossless.
                if ((long)from + length > data.Length)
                    throw new InvalidDataException("the font file ends too early");
                tables[name] = (int)from;
            }
            var head = Table("head");
            // With 2048 units to the font size, a width of 1024 becomes 0.5.
            unit = 1f / U16(head + 18);
            hasLongLocations = U16(head + 50) != 0;
            (glyphs, locations, widths) = (Table("glyf"), Table("loca"), Table("hmtx"));
            var line = Table("hhea");
            Ascent = S16(line + 4) * unit;
            // The file counts the descent downwards as negative; turned round, so -512 of 2048
            // units gives 0.25.
            Descent = -S16(line + 6) * unit;
            widthCount = U16(line + 34);
            (characters, characterFormat) = FindCharacters(Table("cmap"));
            Kerning = tables.TryGetValue("GPOS", out var placing) ? new Kerning(data, placing) : null;
        }
        catch (Exception failure) when (failure is ArgumentException or IndexOutOfRangeException)
        {
            // Reading beyond the array ends in one of these two exceptions. Fonts catches
            // InvalidDataException and goes on to another font.
            throw new InvalidDataException("the font file is damaged", failure);
        }
    }

    /// From the baseline up and down to where the lines above and below begin.
    public float Ascent { get; }
    public float Descent { get; }

    public Kerning? Kerning { get; }
    public float Unit => unit;

    /// 0, the sign for a missing letter, when the font has none.
    public int GlyphOf(int character)
    {
        if (characterFormat == 12)
        {
            // Groups of first character, last character and first glyph. A group 65 to 90 that
            // starts at glyph 36 gives 38 for character 67.
            for (int i = 0, at = characters + 16; i < U32(characters + 12); i++, at += 12)
                if (character >= U32(at) && character <= U32(at + 4))
                    return (int)(U32(at + 8) + character - U32(at));
            return 0;
        }
        // The file holds the count doubled. Ends, starts, shifts and ways are four arrays of this
        // length, one behind the other.
        var ranges = U16(characters + 6) / 2;
        for (var i = 0; i < ranges; i++)
        {
            var end = characters + 14 + 2 * i;
            // Ranges are sorted by their ends, so the first one that ends at or after the
            // character is the only one that can hold it.
            if (character > U16(end))
                continue;
            // Two unused bytes lie between the ends and the starts.
            var start = end + 2 * ranges + 2;
            if (character < U16(start))
                return 0;
            var shift = U16(start + 2 * ranges);
            var way = start + 4 * ranges;
            // The sum is taken before the mask and wraps at 65536: character 65 with shift 65500
            // gives glyph 29.
            if (U16(way) == 0)
                return character + shift & 0xffff;
            // The way counts bytes from its own position in the file, not from the start of the
            // table.
            var glyph = U16(way + U16(way) + 2 * (character - U16(start)));
            // A 0 here means a missing letter and must not be shifted into a real glyph.
            return glyph == 0 ? 0 : glyph + shift & 0xffff;
        }
        return 0;
    }

    /// <summary>
    /// Entries are 4 bytes, the width first. Glyphs past the last entry share its width, as in
    /// fonts with letters of equal width.
    /// </summary>
    public float WidthOf(int glyph) => U16(widths + 4 * Math.Min(glyph, widthCount - 1)) * unit;

    /// The glyph's rim as straight lines (from x, y to z, w), inner sides to the right.
    public void AddOutline(int glyph, List<Vector4> lines) => AddOutline(glyph, Matrix3x2.CreateScale(unit), lines, 0);

    void AddOutline(int glyph, Matrix3x2 place, List<Vector4> lines, int depth)
    {
        // The short form stores half of each position. The entry after the glyph's own tells where
        // its data ends.
        var (from, to) = hasLongLocations
            ? ((int)U32(locations + 4 * glyph), (int)U32(locations + 4 * glyph + 4))
            : (2 * U16(locations + 2 * glyph), 2 * U16(locations + 2 * glyph + 2));
        // No data means nothing to draw, as for a space; the list stays as it was. The depth limit
        // ends parts that refer back to themselves.
        if (from == to || depth > 4)
            return;
        var at = glyphs + from;
        int contours = S16(at);
        // Steps over the contour count and the four bounds, 2 bytes each.
        at += 10;
        if (contours >= 0)
            AddContours(at, contours, place, lines);
        else
            AddParts(at, place, lines, depth);
    }

    /// A letter with an accent is put together from others.
    void AddParts(int at, Matrix3x2 place, List<Vector4> lines, int depth)
    {
        const int WordsFollow = 1, IsOffset = 2, HasScale = 8, More = 32, HasTwoScales = 64, HasMatrix = 128;
        int flags;
        do
        {
            flags = U16(at);
            var part = U16(at + 2);
            at += 4;
            var own = Matrix3x2.Identity;
            if ((flags & IsOffset) != 0)
                (own.M31, own.M32) = (flags & WordsFollow) != 0 ? (S16(at), S16(at + 2)) : ((sbyte)data[at], (sbyte)data[at + 1]);
            // The two values take up their bytes even when they are no offset, so this step must
            // not depend on IsOffset.
            at += (flags & WordsFollow) != 0 ? 4 : 2;
            if ((flags & HasScale) != 0)
            {
                // Scales are fixed-point numbers in which 16384 is 1, so 8192 halves the part.
                own.M11 = own.M22 = S16(at) / 16384f;
                at += 2;
            }
            else if ((flags & HasTwoScales) != 0)
            {
                (own.M11, own.M22) = (S16(at) / 16384f, S16(at + 2) / 16384f);
                at += 4;
            }
            else if ((flags & HasMatrix) != 0)
            {
                (own.M11, own.M12, own.M21, own.M22) = (S16(at) / 16384f, S16(at + 2) / 16384f, S16(at + 4) / 16384f, S16(at + 6) / 16384f);
                at += 8;
            }
            // The part's own matrix comes first: its offset is in font units, and only "place"
            // brings those to shares of the font size.
            AddOutline(part, own * place, lines, depth + 1);
        }
        while ((flags & More) != 0);
    }

    void AddContours(int at, int contours, Matrix3x2 place, List<Vector4> lines)
    {
        const int OnCurve = 1, ShortX = 2, ShortY = 4, Again = 8, SameX = 16, SameY = 32;
        var ends = at;
        // Each contour stores the index of its last point, so ends of 3 and 7 mean 8 points.
        var count = contours == 0 ? 0 : U16(ends + 2 * (contours - 1)) + 1;
        at += 2 * contours;
        // Passes over the glyph's instructions, whose length stands before them.
        at += 2 + U16(at);

        var flags = new byte[count];
        for (var i = 0; i < count;)
        {
            var flag = data[at++];
            // A repeated flag is followed by the number of further copies: a 3 gives four equal
            // flags.
            for (var times = (flag & Again) != 0 ? 1 + data[at++] : 1; times > 0 && i < count; times--)
                flags[i++] = flag;
        }
        var points = new Vector2[count];
        // The x steps of the whole glyph come before the y steps, and "at" runs on through both
        // loops, so their order is fixed. Each value is the distance from the point before, hence
        // the running sum.
        for (int i = 0, x = 0; i < count; i++)
            points[i].X = x += Step(flags[i], ShortX, SameX, ref at);
        for (int i = 0, y = 0; i < count; i++)
            points[i].Y = y += Step(flags[i], ShortY, SameY, ref at);
        for (var i = 0; i < count; i++)
            points[i] = Vector2.Transform(points[i], place);

        for (int contour = 0, first = 0; contour < contours; contour++)
        {
            var last = U16(ends + 2 * contour);
            AddContour(points.AsSpan(first, last - first + 1), flags.AsSpan(first, last - first + 1), lines);
            first = last + 1;
        }

        // "same" has two meanings: for a one-byte step it is a plus sign, otherwise it says that
        // the coordinate does not change and takes no bytes.
        int Step(byte flag, int isShort, int same, ref int at)
        {
            if ((flag & isShort) != 0)
                return (flag & same) != 0 ? data[at++] : -data[at++];
            if ((flag & same) != 0)
                return 0;
            at += 2;
            return S16(at - 2);
        }

        static void AddContour(Span<Vector2> points, Span<byte> flags, List<Vector4> lines)
        {
            if (points.Length < 2)
                return;
            // Between two bends that follow one another, the curve passes through their middle.
            var start = (flags[0] & OnCurve) != 0 ? points[0]
                : (flags[^1] & OnCurve) != 0 ? points[^1]
                : (points[0] + points[^1]) / 2;
            var from = start;
            for (var i = 0; i < points.Length; i++)
            {
                if ((flags[i] & OnCurve) != 0)
                {
                    AddLine(from, points[i], lines);
                    from = points[i];
                    continue;
                }
                var next = (i + 1) % points.Length;
                // The last bend closes the contour at "start", which may be a middle that is no
                // point of the file.
                var to = i + 1 == points.Length ? start : (flags[next] & OnCurve) != 0 ? points[next] : (points[i] + points[next]) / 2;
                AddCurve(from, points[i], to, lines);
                from = to;
            }
            AddLine(from, start, lines);
        }
    }

    /// <summary>
    /// Two blends, one within the other, give a point on the quadratic curve. With heights 0, 4 and
    /// 0, the point at t = 0.5 is at height 2.
    /// </summary>
    static void AddCurve(Vector2 from, Vector2 bend, Vector2 to, List<Vector4> lines)
    {
        const int Parts = 4;
        var before = from;
        for (var i = 1; i <= Parts; i++)
        {
            var t = (float)i / Parts;
            var now = Vector2.Lerp(Vector2.Lerp(from, bend, t), Vector2.Lerp(bend, to, t), t);
            AddLine(before, now, lines);
            before = now;
        }
    }

    /// <summary>
    /// Drops lines without length, which arise when a contour begins on its own first point or is
    /// already closed.
    /// </summary>
    static void AddLine(Vector2 from, Vector2 to, List<Vector4> lines)
    {
        if (from != to)
            lines.Add(new(from, to.X, to.Y));
    }

    (int, int) FindCharacters(int at)
    {
        var best = (0, 0);
        for (var i = 0; i < U16(at + 2); i++)
        {
            var table = at + (int)U32(at + 4 + 8 * i + 4);
            // Format 12 wins over 4, as it can also hold characters above 0xffff. Of two equal
            // formats the first stays.
            if (U16(table) is var format && format is 4 or 12 && format > best.Item2)
                best = (table, format);
        }
        return best.Item1 > 0 ? best : throw new InvalidDataException("the font has no Unicode table");
    }

    int Table(string name) => tables.TryGetValue(name, out var at) ? at : throw new InvalidDataException($"the font has no table \"{name}\"");

    int U16(int at) => BinaryPrimitives.ReadUInt16BigEndian(data.AsSpan(at));
    short S16(int at) => BinaryPrimitives.ReadInt16BigEndian(data.AsSpan(at));
    uint U32(int at) => BinaryPrimitives.ReadUInt32BigEndian(data.AsSpan(at));
}
