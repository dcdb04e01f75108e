namespace Cloudlift.Game.Library;

/// Names a record of any design table by what identifies it there: "id 12", or "itemId 4, order 1".
static class RecordName
{
    static readonly string[] Keys = ["purchaseId", "figure", "metaId", "itemId", "state", "order"];

    public static string Of(Json record, int index)
    {
        if (!record["id"].IsAbsent)
            return $"id {record["id"]}";
        var known = Keys.Where(key => !record[key].IsAbsent).Select(key => $"{key} {record[key]}").ToList();
        return known.Count > 0 ? string.Join(", ", known) : $"record {index + 1}";
    }

    /// The same of a table as it is written.
    public static string Of(System.Text.Json.JsonElement record, int index)
    {
        if (record.ValueKind != System.Text.Json.JsonValueKind.Object)
            return $"record {index + 1}";
        if (record.TryGetProperty("id", out var id))
            return $"id {id}";
        var known = Keys.Where(key => record.TryGetProperty(key, out _)).Select(key => $"{key} {record.GetProperty(key)}").ToList();
        return known.Count > 0 ? string.Join(", ", known) : $"record {index + 1}";
    }
}
