/*
 * Finds an action by its name in one table and makes from its parameters the data that the map
 * plays. TransactionsUtil calls the entry and wraps the result in a PureTransaction, which is
 * invalid when the result is null. Parameters that can't be used end in a FormatException instead;
 * TransactionsUtil catches it, logs it and leaves out that one action.
 */
using System.Globalization;
using System.Numerics;
using Params = System.Collections.Generic.IReadOnlyDictionary<string, object?>;

namespace Cloudlift.Game.Transactions;

/// Actions of the design that change nothing: the player only sees or hears them. Each makes what the map plays of the
/// action's parameters; none when something is missing, and then nothing happens.
static class ScriptedSteps
{
    /// <summary>
    /// TransactionsUtil looks here before its own table, so a name present in both would hide the
    /// transaction there. A missing "dialogId" is read as 0 and so gives null. The "time" of
    /// "cameraShake" must be a whole number and is divided by 1000: 500 becomes 0.5.
    /// </summary>
    public static readonly Dictionary<string, Func<Params, ActionDataBase?>> ByName = new()
    {
        ["talkDialog"] = p => p.GetOrDefault("dialogId", 0) is > 0 and var dialog
            ? new TalkDialogActionData(dialog, p.GetOrDefault("rotateActors", 1) == 1) : null,
        ["hint"] = p => p.GetOrDefault("dialogId", 0) is > 0 and var dialog ? new HintActionData(dialog) : null,
        ["block"] = p => p.GetOrDefault("ident", "") is not "" and var text
            ? new ShowBlockActionData(text)
            : throw new FormatException("Invalid transaction in block message"),
        ["textBubble"] = TextBubble,
        ["showComics"] = p => new ShowComicsActionData(p.GetOrDefault("images", "").Replace(" ", "").Split(',')),
        ["goodNight"] = _ => new GoodNightActionData(),
        ["musicStart"] = p => p.GetOrDefault("music", "") is not "" and var music
            ? new StartMusicActionData(music, p.GetFloat("volume")) : null,
        ["musicStop"] = _ => new StopMusicActionData(),

        ["npcMove"] = p => new NpcMoveActionData(Npc(p), Tile(p), p.GetFloat("rotationSpeed"), Gait(p), p.GetOrDefault("cameraFollow", 0) == 1),
        ["npcMoveImmediate"] = p => new NpcMoveImmediateActionData(Npc(p), Tile(p)),
        ["npcRotate"] = p => new NpcRotateActionData(Npc(p), p.GetFloat("rotation") ?? 0, p.GetFloat("rotationSpeed")),
        ["npcRotateImmediate"] = p => new NpcRotateImmediateActionData(Npc(p), p.GetFloat("rotation") ?? 0),
        ["npcShowAnimation"] = p => new NpcShowAnimationActionData(Npc(p), p.GetOrDefault("animation", "")),
        ["jumpToTarget"] = p =>
            p.GetOrDefault("target", "") is not "" and var target ? new JumpToTargetActionData(target, p.GetOrDefault("moveCamera", 1) == 1) : null,

        ["cameraNavigation"] = CameraNavigation,
        ["cameraShake"] = p => new CameraShakeActionData(
            Enum.TryParse<CameraShakeActionData.Power>(p.GetOrDefault("power", "Low"), ignoreCase: true, out var power)
                ? power : throw new FormatException($"\"power\" should be {string.Join(", ", Enum.GetNames<CameraShakeActionData.Power>())}"), p.GetOrDefault("time", 0) / 1000f),
        ["actionsFreeze"] = p => new ActionsFreezeActionData(p.GetFloat("duration") ?? 0),
    };

    static string Npc(Params p) => p.GetOrDefault("id", "");

    /// <summary>
    /// A position that lacks only one coordinate is still accepted: {"x": 3} gives (3, 0). The
    /// exception here is for a missing key.
    /// </summary>
    static Vector2 Tile(Params p) => p.GetPosition("tilePosition") is var (x, y) ? new(x, y) : throw new FormatException("couldn't find tilePosition.");

    /// <summary>
    /// Capitals don't matter, and a missing value counts as "walk". Any other text gives Undefined
    /// rather than an error.
    /// </summary>
    static AnimationType Gait(Params p) => p.GetOrDefault("animation", "walk").ToLowerInvariant() switch
    {
        "walk" => AnimationType.Walk,
        "run" => AnimationType.Run,
        _ => AnimationType.Undefined,
    };

    /// Over things of the map when they are given, else over somebody, else over the player.
    static ShowTextBubbleActionData? TextBubble(Params p)
    {
        if (p.GetOrDefault<string?>("ident", null) is not { } ident)
            return null;
        // The presence of a key decides, not its value: with both "libId" and "npcId" the bubble
        // belongs to the item. "isDecor" is read only beside "libId".
        var target = p.ContainsKey("libId")
            ? p.GetOrDefault("isDecor", 0) == 1 ? ShowTextBubbleActionData.BubbleTargetType.QuestDecor : ShowTextBubbleActionData.BubbleTargetType.QuestItem
            : p.ContainsKey("npcId") ? ShowTextBubbleActionData.BubbleTargetType.NPC : ShowTextBubbleActionData.BubbleTargetType.Player;
        // A "time" that is missing or can't be read becomes 3.
        return new(ident, target, p.GetOrDefault("libId", 0), p.GetOrDefault("npcId", ""), p.GetFloat("time") ?? 3);
    }

    /// True or false, also as a number or a text.
    static bool IsOn(Params p, string key) => p.GetOrDefault<object>(key, false) is not (IReadOnlyDictionary<string, object?> or object?[]) and var value
        ? Convert.ToBoolean(value, CultureInfo.InvariantCulture)
        : throw new FormatException($"\"{key}\" should be true or false");

    /// <summary>
    /// The tile may be missing here, while Tile insists on it. Halves are rounded to the even
    /// number, 2.5 to 2 and 3.5 to 4, but a fraction in "libId" is cut off: 7.9 becomes 7.
    /// </summary>
    static CameraNavigationActionData CameraNavigation(Params p) => new(
        Zoom: p.GetFloat("zoom"),
        TilePosition: p.GetPosition("tilePosition") is var (x, y) ? new((int)MathF.Round(x), (int)MathF.Round(y)) : null,
        OverrideUserZoom: IsOn(p, "overrideZoom"),
        Time: p.GetFloat("time"),
        TargetLibId: (int?)p.GetFloat("libId"));
}
