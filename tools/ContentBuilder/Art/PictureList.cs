using System.Text.Json;
using System.Text.Json.Serialization;
using System.Text.RegularExpressions;

namespace Cloudlift.ContentBuilder.Art;

/// One atlas as a designer writes it: content/art/lists/NAME.jsonc.
public sealed class PictureList
{
    /// Pixels per unit of the scene that shows the pictures, unless a picture says otherwise.
    public float Scale { get; init; } = 1;

    /// Width and height in pixels of pictures that name none.
    public int[] Size { get; init; } = [160, 160];

    public Shadow? Shadow { get; init; }

    /// Values for the {placeholders} of drawings, where a layer gives none.
    public Dictionary<string, string> With { get; init; } = [];

    /// "atlas" packs all pictures into one image; "frames" does too, and describes them as tiles
    /// of a joined surface; "files" saves each by itself (backgrounds).
    public string Save { get; init; } = "atlas";

    /// For atlases whose pictures are never all needed at once: the part of their names (a regular expression) that tells
    /// which ones share an image, such as everything of one person; or names of images, each with the expression that tells
    /// what it holds. The other pictures share the atlas's own.
    public JsonElement? Sheets { get; init; }

    public string SheetOf(string picture) => Sheets switch
    {
        null => "",
        { ValueKind: JsonValueKind.String } part => Regex.Match(picture, part.GetString()!).Value,
        { } named => named.EnumerateObject().FirstOrDefault(sheet => Regex.IsMatch(picture, sheet.Value.GetString()!)) is { Value.ValueKind: not JsonValueKind.Undefined } sheet ? sheet.Name : "",
    };

    /// For things and people of the map, of which little is seen at a time: in a game to hand out each large picture has an image of its own.
    public bool Apart { get; init; }

    /// The part of their names (a regular expression) that tells which pictures are rendered shadows.
    /// They fade towards their edges, since a long one ends beyond its picture, and lose their grain.
    public string? Fades { get; init; }

    /// Rows that "each" of a picture can name.
    public Dictionary<string, Dictionary<string, string>[]> Tables { get; init; } = [];

    [JsonPropertyName("pictures")]
    public Dictionary<string, JsonElement> Entries { get; init; } = [];

    [JsonIgnore]
    public Dictionary<string, Picture> Pictures { get; } = [];

    static readonly JsonSerializerOptions Json = new(JsonSerializerDefaults.Web)
    {
        ReadCommentHandling = JsonCommentHandling.Skip,
        AllowTrailingCommas = true,
        NumberHandling = JsonNumberHandling.AllowReadingFromString,
        UnmappedMemberHandling = JsonUnmappedMemberHandling.Disallow,
        Converters = { new LayerByName() },
    };

    public static PictureList Read(string file)
    {
        var entry = "";
        try
        {
            var list = JsonSerializer.Deserialize<PictureList>(File.ReadAllText(file), Json)!;
            foreach (var (name, element) in list.Entries)
            {
                entry = name;
                var text = element.GetRawText();
                foreach (var row in Rows(list, element))
                {
                    var picture = JsonSerializer.Deserialize<Picture>(Fill(text, row), Json)!;
                    if (Array.Exists(picture.Draw, layer => layer is { Svg: null, IsRecoloured: true }))
                        throw new JsonException("\"hue\", \"turnHue\", \"saturate\", \"lighten\", \"swap\" and \"with\" change the colours of an \"svg\" only");
                    if (!list.Pictures.TryAdd(Fill(name, row), picture))
                        throw new JsonException($"the name \"{Fill(name, row)}\" is there twice");
                }
            }
            return list;
        }
        catch (JsonException error)
        {
            throw new ContentException($"{file}{(entry == "" ? "" : $", picture \"{entry}\"")}: {error.Message}", error);
        }
    }

    /// "each" makes one picture of every row; several tables give every combination of their rows.
    static IEnumerable<Dictionary<string, string>> Rows(PictureList list, JsonElement picture)
    {
        IEnumerable<Dictionary<string, string>> rows = [[]];
        if (picture.ValueKind != JsonValueKind.Object || !picture.TryGetProperty("each", out var each))
            return rows;
        foreach (var name in each.EnumerateArray())
        {
            if (!list.Tables.TryGetValue(name.GetString()!, out var table))
                throw new JsonException($"no table \"{name}\" in \"tables\"");
            rows = rows.SelectMany(row => table.Select(more => new Dictionary<string, string>([.. row, .. more]))).ToArray();
        }
        return rows;
    }

    /// Twice, because a row's value may use the value of another row.
    static string Fill(string text, Dictionary<string, string> row)
    {
        for (var pass = 0; pass < 2; pass++)
            text = Regex.Replace(text, @"\{(\w+)\}", word => row.GetValueOrDefault(word.Groups[1].Value, word.Value));
        return text;
    }
}

public sealed class Picture
{
    public string[]? Each { get; init; }
    public int[]? Size { get; init; }
    public float? Scale { get; init; }

    /// The point that stands on the scene object's position, from 0, 0 (left, top) to 1, 1.
    public float[] Pivot { get; init; } = [0.5f, 0.5f];

    /// Widths in pixels of the frame that nine-slice drawing leaves unstretched: left, top, right, bottom.
    public int[]? Border { get; init; }

    /// Replaces the list's shadow; "shadow": {"strength": 0} for none.
    public Shadow? Shadow { get; init; }

    /// Back to front.
    public required Layer[] Draw { get; init; }
}

/// A soft shadow that falls below everything drawn in the picture.
public sealed record Shadow(float Down = 4, float Blur = 4, float Strength = 0.35f);

public sealed class Layer
{
    /// A drawing of content/art/shapes or content/art/icons, without ".svg".
    public string? Svg { get; init; }

    /// Or another picture, with its shadow left out: "Box_3" of the same list, "board/Box_3" of any.
    public string? Picture { get; init; }

    /// Or a finished picture of content/art/renders, without its ending.
    public string? Image { get; init; }

    /// Or words in the game's heaviest letters, as large as they fit.
    public string? Text { get; init; }
    public string Colour { get; init; } = "#ffffff";

    /// Left, top, width and height within the picture in pixels; the whole picture when absent.
    public float[]? In { get; init; }

    /// Shares of the drawing left away at its left, top, right and bottom.
    public float[]? Cut { get; init; }

    /// Degrees, clockwise.
    public float Turn { get; init; }
    public bool Mirror { get; init; }

    /// Gives every colour this hue (0 to 360), or turns all hues by an angle.
    public float? Hue { get; init; }
    public float TurnHue { get; init; }
    public float Saturate { get; init; } = 1;
    public float Lighten { get; init; }

    /// Exchanges single colours of the drawing: "#88014E": "none" takes away what has it.
    public Dictionary<string, string> Swap { get; init; } = [];

    /// Anything that only the text of a drawing can follow.
    [JsonIgnore]
    public bool IsRecoloured => this is not { Hue: null, TurnHue: 0, Saturate: 1, Lighten: 0, Swap.Count: 0, With.Count: 0 };

    public float Opacity { get; init; } = 1;

    /// Draws only where something was drawn before (cracks, shine, dirt).
    public bool Inside { get; init; }

    public Rim? Rim { get; init; }

    /// Values for the {placeholders} of a drawing in content/art/shapes.
    public Dictionary<string, string> With { get; init; } = [];
}

public sealed record Rim(string Colour = "#ffffff", float Width = 3);

/// A layer that needs nothing but its drawing is written as its name alone.
sealed class LayerByName : JsonConverter<Layer>
{
    static readonly JsonSerializerOptions Plain = new(JsonSerializerDefaults.Web)
    {
        NumberHandling = JsonNumberHandling.AllowReadingFromString,
        UnmappedMemberHandling = JsonUnmappedMemberHandling.Disallow,
    };

    public override Layer Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) =>
        reader.TokenType == JsonTokenType.String
            ? new Layer { Svg = reader.GetString() }
            : JsonSerializer.Deserialize<Layer>(ref reader, Plain)!;

    public override void Write(Utf8JsonWriter writer, Layer value, JsonSerializerOptions options) =>
        throw new NotSupportedException();
}
