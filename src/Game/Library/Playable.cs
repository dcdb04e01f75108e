using Cloudlift.Engine.Assets;

namespace Cloudlift.Game.Library;

/// Whether the game can be played with design tables that come from outside. They may be newer than the game, and read
/// without complaint they would still lock the player out, at every start.
public static class Playable
{
    /// The first thing that is missing, or none.
    public static LibraryException? WhatIsMissing(ILibrary tables, Folder content)
    {
        LibraryException Missing(string table, string record, string what) => new(table, record, what);

        for (var id = 1; id <= Math.Max(1, tables.Missions.Count); id++)
            if (!tables.Missions.Contains(id))
                return Missing("mission", $"id {id}", "the level is missing");
            else if (!content.Exists($"levels/{tables.Missions[id]!.Asset}.xml"))
                return Missing("mission", $"id {id}", $"this game has no level \"{tables.Missions[id]!.Asset}\"");

        if (tables.Chapter.EpisodesOrder.Count == 0)
            return Missing("episode", "", "there is none");
        foreach (var episode in tables.Chapter.EpisodesOrder)
            if (tables.GameLevels.GetMainLevelForChapter(episode) is var level && (level == 0 || !content.Exists($"map/{tables.GameLevels.LevelAsset(level)}.json")))
                return Missing("gameLevels", $"chapterId {episode}", "this game has no island for it");

        if (!tables.GameLevels.Contains(1))
            return Missing("gameLevels", "id 1", "everybody begins there");

        foreach (var group in tables.CharactersGroup.EachItem)
            if (!group.Characters.Any(character => tables.Npc.TryGetByStringId(character.Id, out _)))
                return Missing("charactersGroup", $"id {group.Id}", "nobody in it is known");
        if (!tables.CharactersGroup.TryGetGroup(1, out _))
            return Missing("charactersGroup", "id 1", "nobody walks the map");

        foreach (var item in (int[])[Reward.GoldId, Reward.HeartsId, Reward.EnergyId])
            if (!tables.Items.Contains(item))
                return Missing("item", $"id {item}", "the game itself counts this one");
        return tables.Rule.Energy is { Capacity: < 1 or > 1000 } or { RefillSpeed: < 1 } ? Missing("rule", "hearts", "nobody would ever have one") : null;
    }
}
