using System.Numerics;
using System.Text.Json;
using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Mathematics;

namespace Cloudlift.Game.Map.Windows.Collections;

/// Reads where the pieces of a torn picture belong: the description that packing tools write beside a sheet.
public static class PuzzleHelper
{
    sealed record Description(Dictionary<string, Rect> Places, Vector2 Size);

    public static void AddTo(AssetStore store) => store.Read(file =>
    {
        var places = new Dictionary<string, Rect>();
        ParsePuzzleDescription(file.Text(), places, out var size);
        return new Description(places, size);
    }, atOnce: true);

    /// Of an island's picture. Without its description it shows no pieces; everything else works.
    public static IReadOnlyDictionary<string, Rect>? Read(IResourceManager resources, int episode, out Vector2 size)
    {
        Description? found = null;
        resources.LoadCollectionPuzzleButtonsData<Description>(episode, description => found = description);
        size = found?.Size ?? default;
        return found?.Places;
    }

    /// Adds each piece's place in the whole, from its lower left corner. What is no description leaves as a
    /// JsonException or InvalidOperationException, and adds nothing.
    public static void ParsePuzzleDescription(string json, IDictionary<string, Rect> places, out Vector2 size)
    {
        using var document = JsonDocument.Parse(json);
        var sheet = Member(Member(document.RootElement, "meta"), "size");
        size = new(Number(sheet, "w"), Number(sheet, "h"));
        var found = new List<(string, Rect)>();
        if (Member(document.RootElement, "frames") is { } frames)
            foreach (var frame in frames.EnumerateObject())
            {
                var place = Member(frame.Value, "spriteSourceSize");
                var (width, height) = (Number(place, "w"), Number(place, "h"));
                // The file counts from the top.
                found.Add((frame.Name, new(Number(place, "x"), size.Y - Number(place, "y") - height, width, height)));
            }
        foreach (var (name, place) in found)
            places[name] = place;
    }

    static JsonElement? Member(JsonElement? of, string name) => of is { } json && json.TryGetProperty(name, out var member) ? member : null;
    static float Number(JsonElement? of, string name) => Member(of, name)?.GetSingle() ?? 0;
}
