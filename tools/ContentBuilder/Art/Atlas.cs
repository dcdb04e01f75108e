/*
 * Lays finished bitmaps into PNG images and writes a JSON file that tells the rectangle of each.
 * Save makes a single image or, for a list with sheets, hands over to SaveSheets, which makes one
 * per sheet in parallel. Both go through Draw, where Pack finds the places and Copy fills in the
 * pixels. A place is the corner of the picture itself, inside its padding, and Copy relies on Pack
 * having kept that padding free. Bitmaps are read as four bytes per pixel without gaps between
 * rows, their alpha not multiplied into the colours.
 */
using System.Collections.Concurrent;
using System.Runtime.InteropServices;
using System.Text;
using System.Text.Json;
using SkiaSharp;

namespace Cloudlift.ContentBuilder.Art;

/// Packs pictures into one image and writes where each lies.
public static class Atlas
{
    const int MostPixels = 4096;

    /// Room around each picture, filled with its own edge colours: neither a neighbour
    /// nor black bleeds in when the picture is drawn smaller or between pixels.
    const int Padding = 4;

    public static void Save(string path, PictureList list, Dictionary<string, SKBitmap> pictures, bool asFrames = false)
    {
        if (list.Sheets is not null)
        {
            // Lists with sheets get the form with "pictures", whatever asFrames says.
            SaveSheets(path, list, pictures, list.SheetOf);
            return;
        }
        var (places, atlas) = Draw(path, pictures);
        using (atlas)
        {
            Png.Save(path + ".png", atlas);
            File.WriteAllText(path + ".json", asFrames ? DescribeFrames(atlas, pictures, places) : Describe(list, pictures, places));
        }
    }

    /// An image for all pictures with the same sheet; what has none is in the atlas's own.
    public static void SaveSheets(string path, PictureList list, Dictionary<string, SKBitmap> pictures, Func<string, string> sheetOf)
    {
        // Emptied first, so that images of sheets that no longer exist don't stay behind.
        if (Directory.Exists(path))
            Directory.Delete(path, recursive: true);
        Directory.CreateDirectory(path);
        // Sheets finish in any order on several threads, hence the concurrent dictionaries. The
        // JSON doesn't depend on that order: Describe follows the order of pictures and sorts the
        // sizes.
        var places = new ConcurrentDictionary<string, (string Sheet, SKPointI Place)>();
        var sizes = new ConcurrentDictionary<string, SKSizeI>();
        Parallel.ForEach(pictures.ToLookup(picture => sheetOf(picture.Key)), sheet =>
        {
            var (placed, atlas) = Draw(path, sheet.ToDictionary());
            using (atlas)
            {
                // The empty key stands for the atlas's own image, which lies beside the folder and
                // not in it.
                Png.Save(sheet.Key == "" ? path + ".png" : Path.Combine(path, sheet.Key + ".png"), atlas);
                sizes[sheet.Key] = new(atlas.Width, atlas.Height);
            }
            foreach (var (name, place) in placed)
                places[name] = (sheet.Key, place);
        });
        File.WriteAllText(path + ".json", Describe(list, pictures, places.ToDictionary(picture => picture.Key, picture => picture.Value.Place),
            places.ToDictionary(picture => picture.Key, picture => picture.Value.Sheet), sizes));
    }

    /// <summary>
    /// The caller owns the atlas and disposes it. The path serves only to name the atlas when its
    /// pictures don't fit.
    /// </summary>
    static (Dictionary<string, SKPointI> Places, SKBitmap Atlas) Draw(string path, Dictionary<string, SKBitmap> pictures)
    {
        var (places, width, height) = Pack(pictures, path);
        var atlas = new SKBitmap(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Unpremul));
        atlas.Erase(SKColors.Transparent);
        // One uint per pixel, so a row is exactly width elements long and width can serve as the
        // stride.
        var target = MemoryMarshal.Cast<byte, uint>(atlas.GetPixelSpan());
        foreach (var (name, bitmap) in pictures)
            Copy(bitmap, places[name], target, width);
        return (places, atlas);
    }

    /// The highest pictures first, each as low as it goes, in the width that wastes least: atlases fill the graphics card's memory.
    static (Dictionary<string, SKPointI> Places, int Width, int Height) Pack(Dictionary<string, SKBitmap> pictures, string path)
    {
        // Sorting is stable, so pictures of equal size keep the order of the list and the same
        // input gives the same atlas.
        var order = pictures.OrderByDescending(pair => pair.Value.Height).ThenByDescending(pair => pair.Value.Width).ToArray();
        (Dictionary<string, SKPointI> Places, int Width, int Height)? best = null;
        // Needs at least one picture, as Single throws on none. A lone picture starts at its own
        // padded width, rounded up to a multiple of 8: 161 + 8 = 169 becomes 176.
        var narrowest = pictures.Count > 1 ? 256 : (pictures.Values.Single().Width + 2 * Padding + 7) / 8 * 8;
        // Tries each width in steps of 16 and keeps the smallest area; on a tie the narrower one
        // stays. Two pictures of 160 x 160 stand above each other at 256 (256 x 336 = 86016
        // pixels) but side by side at 336 (336 x 168 = 56448), so 336 wins.
        for (var width = narrowest; width <= MostPixels; width += 16)
            if (PackInto(width, order) is { } packed && packed.Height <= MostPixels
                && (best is not { } old || (long)width * packed.Height < (long)old.Width * old.Height))
                best = (packed.Places, width, packed.Height);
        return best ?? throw new ContentException(
            $"The pictures of {Path.GetFileName(path)} do not fit into {MostPixels} x {MostPixels} pixels: move some to another list.");
    }

    /// <summary>
    /// Null when a picture is wider than the atlas. The height has no limit here; Pack checks it.
    /// </summary>
    static (Dictionary<string, SKPointI> Places, int Height)? PackInto(int width, KeyValuePair<string, SKBitmap>[] order)
    {
        // How far down each column of this many pixels is taken.
        const int Step = 4;
        var taken = new int[width / Step];
        var places = new Dictionary<string, SKPointI>();
        foreach (var (name, bitmap) in order)
        {
            // Columns needed for picture and padding, rounded up: 160 wide takes 168 / 4 = 42, 161
            // wide takes 43.
            var columns = (bitmap.Width + 2 * Padding + Step - 1) / Step;
            var (column, top) = (-1, int.MaxValue);
            // A picture rests on the deepest of the columns it spans. The search takes the start
            // where that is least, and the leftmost of equals because only a smaller value
            // replaces it.
            for (var start = 0; start + columns <= taken.Length; start++)
            {
                var lowest = 0;
                // Stops early once this start can't beat the best one; lowest is then no longer
                // the true maximum, but the comparison below rejects it anyway.
                for (var i = start; i < start + columns && lowest < top; i++)
                    lowest = Math.Max(lowest, taken[i]);
                if (lowest < top)
                    (column, top) = (start, lowest);
            }
            if (column < 0)
                return null;
            // The first picture gets column 0 and top 0 and so lies at 4, 4: the padding comes
            // before it.
            places[name] = new SKPointI(column * Step + Padding, top + Padding);
            // Levels the columns at the new bottom edge, padding included. Gaps left beneath a
            // picture that spans uneven columns are not filled later.
            taken.AsSpan(column, columns).Fill(top + bitmap.Height + 2 * Padding);
        }
        // Rounded up to a multiple of 4: 170 becomes 172.
        return (places, (taken.Max() + 3) / 4 * 4);
    }

    /// <summary>
    /// Writes the picture and its padding to target, whose rows are stride pixels long.
    /// </summary>
    static void Copy(SKBitmap bitmap, SKPointI place, Span<uint> target, int stride)
    {
        // A copy, because SpreadColours changes pixels and the caller's bitmap must stay as it is.
        var source = MemoryMarshal.Cast<byte, uint>(bitmap.GetPixelSpan()).ToArray();
        SpreadColours(source, bitmap.Width, bitmap.Height);
        // Runs over the padding too; clamping repeats the nearest edge pixel there, so x = -4 to
        // -1 read column 0.
        for (var y = -Padding; y < bitmap.Height + Padding; y++)
            for (var x = -Padding; x < bitmap.Width + Padding; x++)
                target[(place.Y + y) * stride + place.X + x] =
                    source[Math.Clamp(y, 0, bitmap.Height - 1) * bitmap.Width + Math.Clamp(x, 0, bitmap.Width - 1)];
    }

    /// Gives fully transparent pixels beside visible ones the colour of those, so that smooth
    /// scaling mixes no black into the outline.
    static void SpreadColours(uint[] pixels, int width, int height)
    {
        // Each round reaches one pixel further, so colours spread two pixels from the outline.
        for (var round = 0; round < 2; round++)
        {
            // Neighbours are read from the state before the round. Read from pixels, a colour just
            // written would run on along the whole row at once.
            var before = (uint[])pixels.Clone();
            for (var y = 0; y < height; y++)
                for (var x = 0; x < width; x++)
                {
                    // Tests colour and alpha together: a transparent pixel that already has a
                    // colour keeps it, and in the second round passes it on.
                    if (before[y * width + x] != 0)
                        continue;
                    foreach (var (dx, dy) in ((int, int)[])[(1, 0), (-1, 0), (0, 1), (0, -1)])
                    {
                        if (x + dx < 0 || x + dx >= width || y + dy < 0 || y + dy >= height)
                            continue;
                        var beside = before[(y + dy) * width + x + dx];
                        if (beside != 0)
                        {
                            // Alpha is the highest byte of a little-endian RGBA pixel. Clearing it
                            // keeps the colour but leaves the pixel invisible: 0xff3366cc becomes
                            // 0x003366cc.
                            pixels[y * width + x] = beside & 0x00ffffff;
                            break;
                        }
                    }
                }
        }
    }

    /// <summary>
    /// Each name in pictures must be in the list too, which supplies pivot, border and scale.
    /// Without sheetOf and sizes it describes a single image.
    /// </summary>
    static string Describe(PictureList list, Dictionary<string, SKBitmap> pictures, Dictionary<string, SKPointI> places, Dictionary<string, string>? sheetOf = null,
        IDictionary<string, SKSizeI>? sizes = null)
    {
        var text = new StringBuilder("{\n");
        if (sizes is not null)
            text.Append($"\"sheets\": {{{string.Join(", ", sizes.OrderBy(sheet => sheet.Key, StringComparer.Ordinal).Select(sheet => $"{JsonSerializer.Serialize(sheet.Key)}: [{sheet.Value.Width}, {sheet.Value.Height}]"))}}},\n");
        text.Append("\"pictures\": {\n");
        foreach (var name in pictures.Keys)
        {
            var picture = list.Pictures[name];
            var (place, bitmap) = (places[name], pictures[name]);
            // Invariant, so that fractions get a point and not a comma in any locale, which would
            // break the JSON. Pictures in the atlas's own image get no "sheet", and readers such
            // as LookSheet then take the image beside the JSON.
            text.Append(FormattableString.Invariant(
                $"{JsonSerializer.Serialize(name)}: {{{(sheetOf?[name] is null or "" ? "" : $"\"sheet\": {JsonSerializer.Serialize(sheetOf[name])}, ")}\"x\": {place.X}, \"y\": {place.Y}, \"w\": {bitmap.Width}, \"h\": {bitmap.Height}, "));
            text.Append(FormattableString.Invariant(
                $"\"pivotX\": {picture.Pivot[0]}, \"pivotY\": {picture.Pivot[1]}, \"border\": [{string.Join(", ", picture.Border ?? [0, 0, 0, 0])}], \"scale\": {picture.Scale ?? list.Scale}}},\n"));
        }
        // Takes off the comma and line break after the last picture, as JSON allows no trailing
        // comma.
        text.Length -= 2;
        return text.Append("\n}\n}\n").ToString();
    }

    /// The form of sheets whose tiles are joined into one surface.
    static string DescribeFrames(SKBitmap atlas, Dictionary<string, SKBitmap> pictures, Dictionary<string, SKPointI> places)
    {
        // Pictures are packed untrimmed, so spriteSourceSize starts at 0, 0 and has the size of
        // the frame.
        var frames = pictures.Select(pair =>
        {
            var (place, w, h) = (places[pair.Key], pair.Value.Width, pair.Value.Height);
            return $"{JsonSerializer.Serialize(pair.Key)}: {{\"frame\": {{\"x\": {place.X}, \"y\": {place.Y}, \"w\": {w}, \"h\": {h}}}, " +
                   $"\"spriteSourceSize\": {{\"x\": 0, \"y\": 0, \"w\": {w}, \"h\": {h}}}}}";
        });
        return $"{{\n\"meta\": {{\"size\": {{\"w\": {atlas.Width}, \"h\": {atlas.Height}}}}},\n\"frames\": {{\n{string.Join(",\n", frames)}\n}}\n}}\n";
    }
}
