/*
 * Keeps the last readable report of each of two kinds and makes one event of both. A conversion
 * report is stored and sent on to the analytics controller at once. An app-open report is only
 * stored, so its values are in the sent event only if it came first. MobileAnalyticsInit sets Uid,
 * and TidemarkAnalyticTarget reads Adid for its login event.
 */
using System.Text.Json;
using System.Text.Json.Nodes;
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Injection;

namespace Cloudlift.Game.Analytics;

/// Where the player heard of the game, as a service for that reports it in JSON texts. Without one nobody calls, and Adid is empty.
public sealed class AttributionBridge
{
    const string PackageId = "cloudlift";

    [Inject] readonly IAnalyticsController analyticsController = null!;
    [Inject] readonly Device device = null!;

    JsonObject? conversionData, attributionData;

    /// The player's number at the game's server.
    public string Uid { get; set; } = "";

    public string Adid => Get(conversionData, "ad_id");

    public void ConversionDataReceived(string text)
    {
        if (Parse(text) is not { } data)
            return;
        // Stored before the event is built, because ParseConversion reads the field. An unreadable
        // report has already returned above and leaves the earlier one in place.
        conversionData = data;
        analyticsController.OnAttribution(ParseConversion());
    }

    /// Comes before or after the other, or never.
    public void AppOpenAttributionReceived(string text) => attributionData = Parse(text) ?? attributionData;

    public void Failed(string what, string reason) => Log.Warning($"[Attribution] {what}: {reason}");

    /// <summary>
    /// Built without a target's CreateData, so it has no "ts" and its GetTs is 0. All values are
    /// texts, empty where a report or a name in it is missing.
    /// </summary>
    public AnalyticData ParseConversion() => new AnalyticData("quillmoor")
        .AddParam("serialId", Get(attributionData, ""))
        .AddParam("ad", Get(conversionData, "af_ad"))
        .AddParam("adid", Adid)
        .AddParam("adset", Get(conversionData, "adset"))
        .AddParam("adsetId", Get(conversionData, "adset_id"))
        .AddParam("campaignId", Get(conversionData, "campaign_id"))
        .AddParam("campaign", Get(conversionData, "campaign"))
        .AddParam("mediaSource", Get(conversionData, "media_source"))
        .AddParam("channel", Get(conversionData, "af_channel"))
        .AddParam("siteId", Get(conversionData, "af_siteid"))
        .AddParam("advertisingId", Get(attributionData, "advertiserId"))
        .AddParam("appId", PackageId)
        .AddParam("bundleId", PackageId)
        .AddParam("appVersion", Device.GameVersion)
        .AddParam("quillMoorId", Get(attributionData, "uid"))
        .AddParam("countryCode", Get(attributionData, "country"))
        .AddParam("deviceModel", device.Name)
        .AddParam("sdkVersion", Get(attributionData, "sdkExtension"))
        .AddParam("language", Get(attributionData, "lang"))
        .AddParam("platform", OperatingSystem.IsIOS() ? "iOS" : OperatingSystem.IsAndroid() ? "android" : "")
        .AddParam("customerUserId", Uid)
        .AddParam("androidId", device.Id);

    /// <summary>
    /// Only JSON texts count: "12" in quotes gives 12, while a bare 12, true, null or a nested
    /// object gives an empty text.
    /// </summary>
    static string Get(JsonObject? data, string name) => data?[name] is JsonValue value && value.TryGetValue(out string? text) ? text : "";

    static JsonObject? Parse(string text)
    {
        try
        {
            // Valid JSON that is no object, such as [] or null, is turned into a JsonException, so
            // that it ends in the same catch as broken text or a name given twice.
            return JsonNode.Parse(text, documentOptions: new() { AllowDuplicateProperties = false }) as JsonObject ?? throw new JsonException("an object is expected");
        }
        catch (JsonException failure)
        {
            Log.Warning($"[Attribution] A report can't be understood: {failure.Message}");
            return null;
        }
    }
}
