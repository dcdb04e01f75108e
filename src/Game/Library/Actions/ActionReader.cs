using System.Collections.ObjectModel;
using Cloudlift.Engine.Diagnostics;

namespace Cloudlift.Game.Library;

/// Reads [{"name": "talkDialog", "params": {"dialogId": 7}}, ...] and parts:
/// {"name": "part", "actions": [...], "anim": {"object": "Bridge", "track": "open", "mode": "hold"}}.
public static class ActionReader
{
    static readonly StateAction[] NoActions = [];
    static readonly string[] TimelineMode = ["loop", "hold", "stop"];

    public static StateAction[] ReadActions(Json json)
    {
        if (json.IsArray)
            return json.IsEmpty ? NoActions : json.ToArray(ReadAction);
        json.Expect("a list of actions");
        return NoActions;
    }

    public static StateAction ReadAction(Json json)
    {
        json.RequireObject();
        var name = json["name"].AsNodeText();
        return name == StateAction.PartName ? ReadPart(json) : new(name, ReadParams(json["params"]));
    }

    static StateAction ReadPart(Json json)
    {
        var parameters = new Dictionary<string, object?>(ReadParams(json["params"]));
        parameters["actions"] = ReadActions(json["actions"]);
        if (json["anim"] is { IsAbsent: false } anim)
        {
            parameters["animObject"] = anim["object"].AsNodeText();
            parameters["animTrack"] = anim["track"].AsNodeText();
            if (anim["track"].AsNodeText().Length == 0)
                anim.Complain("the scene to play is missing: \"track\"");
            parameters["mode"] = ReadMode(anim["mode"]);
        }
        return new(StateAction.PartName, parameters);
    }

    static string ReadMode(Json json)
    {
        if (json.IsAbsent)
            return "hold";
        var mode = json.AsNodeText();
        if (TimelineMode.Contains(mode))
            return mode;
        json.Complain($"[ActionReader] Incorrect timeline mode '{mode}'", Log.Error);
        return "hold";
    }

    /// Nulls and nameless members are left out here, but not further down.
    static IReadOnlyDictionary<string, object?> ReadParams(Json json)
    {
        if (!json.IsObject)
            json.Expect("an object of parameters");
        if (!json.IsObject || json.IsEmpty)
            return ReadOnlyDictionary<string, object?>.Empty;
        var parameters = new Dictionary<string, object?>();
        foreach (var (name, value) in json.Members)
            if (name.Length > 0 && ValueReader.ReadValue(value) is { } plain)
                parameters[name] = plain;
        return parameters;
    }
}
