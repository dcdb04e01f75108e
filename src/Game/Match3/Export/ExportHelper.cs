using System.Text.Json.Nodes;

namespace Cloudlift.Game.Match3;

/// A board as JSON: an object of cells, "(3, 4)": {"placeInfo": ..., "itemsInfo": [...]}.
public static class ExportHelper
{
    public static string ToJsonString(IReadOnlyDictionary<string, CellInfo> field) => ToJson(field).ToJsonString();

    public static JsonObject ToJson(IReadOnlyDictionary<string, CellInfo> field) =>
        new(field.Select(cell => KeyValuePair.Create<string, JsonNode?>(cell.Key, ToJson(cell.Value))));

    public static JsonObject ToJson(CellInfo cell) => new()
    {
        ["placeInfo"] = new JsonObject { ["isCarpet"] = cell.PlaceInfo.IsCarpet, ["isEmpty"] = cell.PlaceInfo.IsEmpty },
        // What is still on its way into the cell is not there yet.
        ["itemsInfo"] = new JsonArray([.. (cell.PlaceInfo.IsEmpty ? [] : cell.ItemsInfo)
            .Select(item => new JsonObject { ["type"] = item.Type, ["layer"] = item.Layer, ["hierarchy"] = item.Hierarchy })]),
    };

    public static Dictionary<string, CellInfo> ToCellInfoDictionary(string json) =>
        JsonNode.Parse(json)!.AsObject().ToDictionary(cell => cell.Key, cell => Read(cell.Value!.AsObject()));

    public static CellInfo Read(JsonObject cell) => new(
        new((bool)cell["placeInfo"]!["isCarpet"]!, (bool)cell["placeInfo"]!["isEmpty"]!),
        [.. cell["itemsInfo"]!.AsArray().Select(item => new CellInfo.Item((string)item!["type"]!, (int)item["layer"]!, (int)item["hierarchy"]!))]);
}
