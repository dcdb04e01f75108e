using System.Numerics;
using System.Text.Json;
using System.Text.Json.Serialization;
using Cloudlift.Engine.Animation;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Mathematics;

namespace Cloudlift.Game.Map.Field;

/// How the files in content/map are written: JSON with comments, cells and places in brackets, curves as lists of [time, value].
public static class MapFile
{
    static readonly JsonSerializerOptions Format = new()
    {
        PropertyNamingPolicy = JsonNamingPolicy.CamelCase, ReadCommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true,
        UnmappedMemberHandling = JsonUnmappedMemberHandling.Disallow,
        Converters =
        {
            new JsonStringEnumConverter(JsonNamingPolicy.CamelCase),
            new Written<int[], MapCell>(pair => pair is [var x, var y] ? new(x, y) : throw new JsonException("A cell is [x, y]")),
            new Written<float[], Vector2>(pair => pair is [var x, var y] ? new(x, y) : throw new JsonException("A place is [x, y]")),
            new Written<float[], Vector3>(three => three is [var x, var y, var z] ? new(x, y, z) : throw new JsonException("Three numbers are [x, y, z]")),
            new Written<float[][], Curve>(keys => new([.. keys.Select(key => key is [var time, var value] ? new Key(time, value) : throw new JsonException("A curve is [[time, value], ...]"))])),
            new Written<string, Color>(Color.Parse),
        },
    };

    public static T Parse<T>(string text, string name)
    {
        try { return JsonSerializer.Deserialize<T>(text, Format)!; }
        catch (JsonException failure)
        {
            var (line, column) = ((int)(failure.LineNumber ?? 0) + 1, (int)(failure.BytePositionInLine ?? 0) + 1);
            throw new InvalidDataException($"{name}, line {line}, column {column}: {failure.Message.Split(" Path:")[0]}") { Data = { ["line"] = line, ["column"] = column } };
        }
    }

    sealed class Written<TText, T>(Func<TText, T> read) : JsonConverter<T>
    {
        public override T Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
        {
            try { return read(JsonSerializer.Deserialize<TText>(ref reader, options)!); }
            catch (Exception failure) when (failure is FormatException or ArgumentException) { throw new JsonException(failure.Message); }
        }

        public override void Write(Utf8JsonWriter writer, T value, JsonSerializerOptions options) => throw new NotSupportedException();
    }
}
