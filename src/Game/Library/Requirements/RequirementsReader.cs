namespace Cloudlift.Game.Library;

/// Reads requirement lists: {"quest": {"id": 7, "status": 3}, "item": [{"id": 3, "amount": 100}, {"id": 1, "amount": 5}]},
/// or a list of such objects.
public static class RequirementsReader
{
    static readonly Dictionary<string, Func<Json, IRequirement>> Kinds = new()
    {
        ["quest"] = json => new QuestRequirement(json["id"].AsInt(), CompareObject.Read(json["status"])),
        ["item"] = json => new ItemRequirement(json["id"].AsInt(), CompareObject.Read(json["amount"])),
        ["mission"] = json => new MissionRequirement(CompareObject.Read(json["value"])),
        ["m3Level"] = json => new M3LevelRequirement(CompareObject.Read(json["value"])),
        ["mapItem"] = json => new MapItemRequirement(json["id"].AsInt(), CompareObject.Read(json["state"])),
        ["metaItem"] = json => new MetaItemRequirement(json["id"].AsInt(), CompareObject.Read(json["state"])),
        ["gameLevel"] = json => new GameLevelRequirement(json["id"].AsInt()),
        ["isDeleted"] = json => new DeleteItemRequirement(json["id"].AsInt(), json["value"].AsFlag()),
        ["cutscene"] = json => new CutsceneRequirement(json["id"].AsInt(), CompareObject.Read(json["status"])),
        ["collection"] = json => new CollectionRequirement(
            json["episodeId"].AsInt(), CollectionItemTypes.Parse(json["type"].AsText()), CompareObject.Read(json["status"])),
        ["action"] = json => new ActionContainerRequirement(json["completedId"].AsInt()),
    };

    public static Requirements Read(Json json)
    {
        if (json.IsAbsentOrNull)
            return Requirements.Empty;
        var requirements = new Requirements();
        if (json.IsObject)
            ReadKinds(json, requirements);
        else if (json.IsArray)
            foreach (var element in json.Elements)
                if (element.IsObject)
                    ReadKinds(element, requirements);
                else
                    element.Complain($"Wrong requirement json {element}");
        else
            json.Complain($"requirement unknown format:\n{json}");
        return requirements;
    }

    static void ReadKinds(Json json, Requirements requirements)
    {
        foreach (var (kind, value) in json.Members)
            if (value.IsArray)
                foreach (var element in value.Elements)
                    ReadOne(kind, element, requirements);
            else if (value.IsObject)
                ReadOne(kind, value, requirements);
            else
                value.Complain($"Wrong requirement json [{kind}, {value}]");
    }

    static void ReadOne(string kind, Json json, Requirements requirements)
    {
        if (!Kinds.TryGetValue(kind, out var read))
        {
            json.Complain($"Unknown requirement type {kind}");
            return;
        }
        json.RequireObject();
        requirements.AddRequirement(read(json));
    }
}
