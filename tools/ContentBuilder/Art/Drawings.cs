/*
 * Finds SVG files by name, fills in their placeholders, changes their colours and parses them into
 * pictures ready to draw. Get does this as text, before parsing, and keeps each result under a key
 * made of whatever shaped it. Text looks in shapes, then in icons, and last copies the icon out of
 * the installed package. Names asked for are gathered in Used, which Without compares with the
 * files on disk. An instance has no locks, so it belongs to one thread, and disposing it ends the
 * pictures it gave out.
 */
using System.Globalization;
using System.Text.Json;
using System.Text.RegularExpressions;
using System.Xml;
using SkiaSharp;
using Svg.Skia;

namespace Cloudlift.ContentBuilder.Art;

/// The vector drawings that pictures are made of: our own in content/art/shapes,
/// and those chosen from an icon package in content/art/icons.
public sealed partial class Drawings(string art) : IDisposable
{
    /// <summary>
    /// Owns the parsed drawings until Dispose; the pictures that Get returns belong to them, so
    /// callers don't dispose those.
    /// </summary>
    readonly Dictionary<string, SKSvg> ready = [];
    readonly HashSet<string> used = [];

    /// As they are written: Windows and macOS don't tell "lamp" from "Lamp", and whoever builds on Linux would miss it.
    readonly HashSet<string> files = [.. Files(art)];

    public IReadOnlySet<string> Used => used;

    /// The files of all others.
    public static IEnumerable<string> Without(string art, IReadOnlySet<string> used) => Files(art)
        .Where(file => !used.Contains(Path.GetFileNameWithoutExtension(file)))
        .Select(file => Path.GetRelativePath(art, file));

    /// <summary>
    /// Both folders must exist. The paths begin with art just as given, so they equal those that
    /// Text puts together.
    /// </summary>
    static IEnumerable<string> Files(string art) => ((string[])["shapes", "icons"]).SelectMany(folder => Directory.GetFiles(Path.Combine(art, folder), "*.svg"));

    public SKPicture Get(Layer layer, Dictionary<string, string> common)
    {
        // The layer's own value goes before the list's, and the default written in the drawing
        // comes last.
        string Value(string name, string otherwise) =>
            layer.With.GetValueOrDefault(name) ?? common.GetValueOrDefault(name, otherwise);

        // Anything that changes the text must be part of the key, or a layer would get a drawing
        // made for another one.
        var key = string.Join('|', [layer.Svg, $"{layer.Hue} {layer.TurnHue} {layer.Saturate} {layer.Lighten}",
            .. layer.Swap.Concat(layer.With).Concat(common).Select(pair => pair.Key + "=" + pair.Value)]);
        if (!ready.TryGetValue(key, out var svg))
        {
            // A placeholder is written {name|default}: {skin|#ffcc00} becomes #ffcc00 when neither
            // layer nor list has "skin".
            var text = Placeholder().Replace(Text(layer.Svg!), hole => Value(hole.Groups[1].Value, hole.Groups[2].Value));
            // Swaps only whole quoted values, in the same spelling: "#88014E" to "none" turns
            // fill="#88014E" into fill="none". It comes before Recolour, so a hex colour swapped
            // in is shifted with the rest.
            foreach (var (old, colour) in layer.Swap)
                text = text.Replace($"\"{old}\"", $"\"{colour}\"");
            // Stored before parsing, so that Dispose reaches it even if parsing throws.
            svg = ready[key] = new SKSvg();
            try
            {
                if (svg.FromSvg(MendColourMatrices(Recolour(text, layer))) == null)
                    throw new ContentException($"the drawing \"{layer.Svg}\" is no SVG.");
            }
            catch (XmlException error)
            {
                throw new ContentException($"the drawing \"{layer.Svg}\" cannot be read: {error.Message}", error);
            }
        }
        return svg.Picture!;
    }

    /// <summary>
    /// A shape goes before an icon of the same name.
    /// </summary>
    string Text(string name)
    {
        used.Add(name);
        var shape = Path.Combine(art, "shapes", name + ".svg");
        if (files.Contains(shape))
            return File.ReadAllText(shape);
        var icon = Path.Combine(art, "icons", name + ".svg");
        // Add is true only for an icon not yet on disk. FromPackage runs before the file is opened
        // for writing, so an unknown name leaves no empty file.
        if (files.Add(icon))
            File.WriteAllText(icon, FromPackage(name));
        return File.ReadAllText(icon);
    }

    /// A newly named icon is copied out of its package once; from then on the repository has it.
    string FromPackage(string name)
    {
        var file = Path.Combine(art, "..", "..", "tools", "ContentBuilder", "node_modules", "@iconify-json", "fluent-emoji", "icons.json");
        if (File.Exists(file))
        {
            using var icons = JsonDocument.Parse(File.ReadAllText(file));
            // The package holds only what goes inside the svg element, so the element is put
            // around it, with the xlink namespace for bodies that use that prefix.
            if (icons.RootElement.GetProperty("icons").TryGetProperty(name, out var icon))
                return "<svg xmlns=\"http://www.w3.org/2000/svg\" xmlns:xlink=\"http://www.w3.org/1999/xlink\" width=\"32\" height=\"32\" viewBox=\"0 0 32 32\">" +
                       $"{icon.GetProperty("body").GetString()}</svg>\n";
        }
        throw new ContentException(
            $"No drawing \"{name}\": neither content/art/shapes/{name}.svg nor content/art/icons/{name}.svg is there" +
            (File.Exists(file) ? ", nor has the icon package one of that name." : ". To choose among the icon package's pictures: npm install --prefix tools/ContentBuilder"));
    }

    /// <summary>
    /// Changes colours written as #rgb or #rrggbb; named colours and rgb() stay as they are.
    /// </summary>
    static string Recolour(string svg, Layer layer)
    {
        // Returns the text untouched, since even an unchanged colour could be rounded on its way
        // through HSL and back.
        if (layer is { Hue: null, TurnHue: 0, Saturate: 1, Lighten: 0 })
            return svg;
        return HexColour().Replace(svg, match =>
        {
            var hex = match.Groups[1].Value;
            if (hex.Length == 3)
                hex = string.Concat(hex.Select(digit => $"{digit}{digit}"));
            // SKColor takes alpha in the highest byte, so it is set to opaque here.
            var colour = new SKColor(0xff000000 | uint.Parse(hex, NumberStyles.HexNumber));
            colour.ToHsl(out var hue, out var saturation, out var light);
            // Adding 360 keeps the remainder positive for turns down to -360: hue 30 turned by -90
            // gives 300.
            hue = ((layer.Hue ?? hue) + layer.TurnHue + 360) % 360;
            saturation = Math.Clamp(saturation * layer.Saturate, 0, 100);
            // Lightness runs from 0 to 100 but Lighten is a share: 0.1 adds 10 points.
            light = Math.Clamp(light + layer.Lighten * 100, 0, 100);
            var changed = SKColor.FromHsl(hue, saturation, light);
            return $"#{changed.Red:x2}{changed.Green:x2}{changed.Blue:x2}";
        });
    }

    /// The SVG library hands the constant column of a colour matrix on 255 times too large,
    /// which turns every coloured inner shadow white.
    static string MendColourMatrices(string svg) => MatrixValues().Replace(svg, match =>
    {
        var values = match.Groups[2].Value.Split((char[])[' ', ',', '\n'], StringSplitOptions.RemoveEmptyEntries);
        // A matrix has rows of five values, the constant last: indexes 4, 9, 14 and 19. A constant
        // of 1 becomes 0.003922. Filters with a single value, such as a saturation, have no index
        // 4 and stay unchanged.
        for (var i = 4; i < values.Length; i += 5)
            values[i] = (float.Parse(values[i], CultureInfo.InvariantCulture) / 255).ToString("0.######", CultureInfo.InvariantCulture);
        return $"{match.Groups[1].Value}{string.Join(' ', values)}\"";
    });

    public void Dispose()
    {
        foreach (var svg in ready.Values)
            svg.Dispose();
    }

    [GeneratedRegex(@"\{(\w+)\|([^}]*)\}")]
    private static partial Regex Placeholder();

    [GeneratedRegex(@"(<feColorMatrix[^>]*? values="")([^""]*)""")]
    private static partial Regex MatrixValues();

    /// <summary>
    /// The word boundary keeps colours of eight digits out, and the last part keeps out references
    /// such as url(#bad), whose name happens to be hex digits.
    /// </summary>
    [GeneratedRegex(@"#([0-9a-fA-F]{6}|[0-9a-fA-F]{3})\b(?!\))")]
    private static partial Regex HexColour();
}
