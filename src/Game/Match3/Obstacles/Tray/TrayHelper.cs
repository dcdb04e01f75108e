namespace Cloudlift.Game.Match3;

/// The berries of a tray as bits: red 1, green 2, blue 4, yellow 8, cyan 16, violet 32.
public static class TrayHelper
{
    public const int ColourCount = 6;
    public const int Sockets = 4;

    /// The bit of a colour; 0 for any other kind.
    public static int GetColour(VisualTags tag) =>
        tag is >= VisualTags.RedItem and <= VisualTags.VioletItem ? 1 << (tag - VisualTags.RedItem) : 0;

    /// The colour of a single bit.
    public static VisualTags GetTag(int bit) => VisualTags.RedItem + int.TrailingZeroCount(bit);

    /// The colours in the order of their bits, one for each of the four sockets; None where there are fewer.
    public static void GetTags(int colours, Span<VisualTags> sockets)
    {
        sockets.Clear();
        var next = 0;
        for (var bit = 1; bit < 1 << ColourCount && next < sockets.Length; bit <<= 1)
            if ((colours & bit) != 0)
                sockets[next++] = GetTag(bit);
    }
}
