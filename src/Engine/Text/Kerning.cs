/*
 * Looks up pair distances in a font's GPOS table. The constructor follows the kerning features to
 * their lookups, and AddTables keeps the positions of the subtables that Find can read. Between
 * then asks those in turn, with glyph numbers rather than characters. Results are in font units;
 * Font scales and remembers them.
 */
using System.Buffers.Binary;

namespace Cloudlift.Engine.Text;

/// How much closer two letters stand than their widths say, as in "Го" or "AV".
sealed class Kerning
{
    const uint KernFeature = 0x6b65726e;

    readonly byte[] data;
    /// <summary>
    /// In lookup order, which matters because the first table with an answer wins.
    /// </summary>
    readonly List<int> tables = [];

    public Kerning(byte[] data, int placing)
    {
        this.data = data;
        var (features, lookups) = (placing + U16(placing + 6), placing + U16(placing + 8));
        // Several features may name the same lookup. The set keeps each once and in ascending
        // order.
        var wanted = new SortedSet<int>();
        for (var i = 0; i < U16(features); i++)
            if (BinaryPrimitives.ReadUInt32BigEndian(data.AsSpan(features + 2 + 6 * i)) == KernFeature)
            {
                var feature = features + U16(features + 2 + 6 * i + 4);
                for (var n = 0; n < U16(feature + 2); n++)
                    wanted.Add(U16(feature + 4 + 2 * n));
            }
        foreach (var index in wanted)
            AddTables(lookups + U16(lookups + 2 + 2 * index));
    }

    /// In the font's own units.
    public int Between(int left, int right)
    {
        foreach (var table in tables)
            if (Find(table, left, right) is { } found)
                return found;
        return 0;
    }

    void AddTables(int lookup)
    {
        const int Pairs = 2, Extension = 9;
        for (var i = 0; i < U16(lookup + 4); i++)
        {
            var table = lookup + U16(lookup + 6 + 2 * i);
            var kind = U16(lookup);
            if (kind == Extension)
            {
                // An extension only wraps another table: the real kind and a 32-bit distance,
                // counted from the extension itself.
                kind = U16(table + 2);
                table += (int)BinaryPrimitives.ReadUInt32BigEndian(data.AsSpan(table + 4));
            }
            // Only tables that change nothing but the first letter's width: the form that kerning takes.
            if (kind == Pairs && U16(table + 4) == 4 && U16(table + 6) == 0)
                tables.Add(table);
        }
    }

    /// <summary>
    /// Null sends Between on to the next table, while a found 0 is an answer and ends the search.
    /// </summary>
    int? Find(int table, int left, int right)
    {
        var covered = Covered(table + U16(table + 2), left);
        if (covered < 0)
            return null;
        if (U16(table) == 1)
        {
            // Covered's rank picks the list for the left glyph. Entries are 4 bytes, the right
            // glyph and one value, which holds only because AddTables let no other form in.
            var pairs = table + U16(table + 10 + 2 * covered);
            for (var i = 0; i < U16(pairs); i++)
                if (U16(pairs + 2 + 4 * i) == right)
                    return S16(pairs + 2 + 4 * i + 2);
            return null;
        }
        var (first, second) = (ClassOf(table + U16(table + 8), left), ClassOf(table + U16(table + 10), right));
        // A grid with a row for each left class and a column for each right one. With 5 columns,
        // classes 2 and 3 give value 13, at byte 42 of the table.
        return S16(table + 16 + 2 * (first * U16(table + 14) + second));
    }

    /// <summary>
    /// Gives the glyph's rank among those the table covers, or -1. In a range 40 to 49 whose first
    /// rank is 7, glyph 43 has rank 10.
    /// </summary>
    int Covered(int table, int glyph)
    {
        var count = U16(table + 2);
        if (U16(table) == 1)
        {
            for (var i = 0; i < count; i++)
                if (U16(table + 4 + 2 * i) == glyph)
                    return i;
            return -1;
        }
        for (var i = 0; i < count; i++)
            if (table + 4 + 6 * i is var range && glyph >= U16(range) && glyph <= U16(range + 2))
                return U16(range + 4) + glyph - U16(range);
        return -1;
    }

    /// <summary>
    /// A glyph that is not listed belongs to class 0, which has its own row and column in the grid.
    /// </summary>
    int ClassOf(int table, int glyph)
    {
        if (U16(table) == 1)
            return glyph - U16(table + 2) is var at && at >= 0 && at < U16(table + 4) ? U16(table + 6 + 2 * at) : 0;
        for (var i = 0; i < U16(table + 2); i++)
            if (table + 4 + 6 * i is var range && glyph >= U16(range) && glyph <= U16(range + 2))
                return U16(range + 4);
        return 0;
    }

    int U16(int at) => BinaryPrimitives.ReadUInt16BigEndian(data.AsSpan(at));
    short S16(int at) => BinaryPrimitives.ReadInt16BigEndian(data.AsSpan(at));
}
