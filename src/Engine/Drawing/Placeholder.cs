/*
 * Paints the square and its text into a byte array with a font kept in the code, so it needs no
 * file that could itself be missing. For lays down border and ground, then has Write stamp each
 * letter over them from the bits in Shapes; both put down their pixels through Set. Nothing is
 * cached here, so each call makes another texture.
 */
namespace Cloudlift.Engine.Drawing;

/// A yellow square with a name on it: shown in place of a picture that could not be loaded,
/// so that whoever sees it knows what is missing.
public static class Placeholder
{
    public const int Size = 128;
    /// <summary>
    /// A letter is 5 x 7 dots; the sixth column and the last two rows are the gaps, giving steps of
    /// 12 and 18 pixels.
    /// </summary>
    const int Dot = 2, Letter = 6 * Dot, Line = 9 * Dot;

    public static Texture For(string name)
    {
        var pixels = new byte[Size * Size * 4];
        for (var y = 0; y < Size; y++)
            for (var x = 0; x < Size; x++)
                Set(pixels, x, y, x is 0 or Size - 1 || y is 0 or Size - 1 ? 0xff2040a0 : 0xff40d0ff);

        var perLine = (Size - 8) / Letter;
        // Shapes has capitals only.
        var text = name.ToUpperInvariant();
        // Ten letters fit on a line, and lines begin while their offset is below 106: six lines,
        // 60 letters, the rest is cut off. Letter 13 lands at x 40, y 23.
        for (var i = 0; i < text.Length && i / perLine * Line < Size - Line - 4; i++)
            Write(pixels, 4 + i % perLine * Letter, 5 + i / perLine * Line, text[i]);
        return Texture.FromPixels(name, Size, Size, pixels);
    }

    static void Write(byte[] pixels, int left, int top, char letter)
    {
        // The top left dot is the highest of 35 bits, number 34, and the bottom right one is bit
        // 0.
        var rows = Shapes.TryGetValue(letter, out var known) ? known : Shapes['?'];
        for (var row = 0; row < 7; row++)
            for (var column = 0; column < 5; column++)
                if ((rows >> ((6 - row) * 5 + 4 - column) & 1) != 0)
                    for (var dot = 0; dot < Dot * Dot; dot++)
                        Set(pixels, left + column * Dot + dot % Dot, top + row * Dot + dot / Dot, 0xff201008);
    }

    /// <summary>
    /// Little-endian order puts red first in memory and alpha last.
    /// </summary>
    static void Set(byte[] pixels, int x, int y, uint abgr) =>
        System.Buffers.Binary.BinaryPrimitives.WriteUInt32LittleEndian(pixels.AsSpan((y * Size + x) * 4), abgr);

    /// Letters of 5 x 7 dots, the top row first.
    static readonly Dictionary<char, long> Shapes = new[]
    {
        "A01110100011000111111100011000110001", "B11110100011000111110100011000111110", "C01110100011000010000100001000101110",
        "D11110100011000110001100011000111110", "E11111100001000011110100001000011111", "F11111100001000011110100001000010000",
        "G01110100011000010111100011000101111", "H10001100011000111111100011000110001", "I01110001000010000100001000010001110",
        "J00111000100001000010000101001001100", "K10001100101010011000101001001010001", "L10000100001000010000100001000011111",
        "M10001110111010110101100011000110001", "N10001100011100110101100111000110001", "O01110100011000110001100011000101110",
        "P11110100011000111110100001000010000", "Q01110100011000110001101011001001101", "R11110100011000111110101001001010001",
        "S01111100001000001110000010000111110", "T11111001000010000100001000010000100", "U10001100011000110001100011000101110",
        "V10001100011000110001100010101000100", "W10001100011000110101101011010101010", "X10001100010101000100010101000110001",
        "Y10001100011000101010001000010000100", "Z11111000010001000100010001000011111", "001110100011001110101110011000101110",
        "100100011000010000100001000010001110", "201110100010000100010001000100011111", "311111000100010000010000011000101110",
        "400010001100101010010111110001000010", "511111100001111000001000011000101110", "600110010001000011110100011000101110",
        "711111000010001000100010000100001000", "801110100011000101110100011000101110", "901110100011000101111000010001001100",
        "_00000000000000000000000000000011111", "-00000000000000011111000000000000000", ".00000000000000000000000000110001100",
        "/00001000010001000100010001000010000", " 00000000000000000000000000000000000", "?01110100010000100010001000000000100",
    }.ToDictionary(s => s[0], s => Convert.ToInt64(s[1..], 2));
}
