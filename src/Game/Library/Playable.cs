using Cloudlift.Engine.Assets;

namespace Cloudlift.Game.Library;

/// Whether the game can be played with these design tables. Those that come from outside may be newer than the game, and
/// read without complaint they would still lock the player out, at every start. The check of the sources asks the same.
public static class Playable
{
    /// The first thing that is missing, or none.
    public static LibraryException? WhatIsMissing(ILibrary tables, Folder content) => Complaints(tables, content).FirstOrDefault();

    public static IEnumerable<LibraryException> Complaints(ILibrary tables, Folder content)
    {
        // Levels are played by their numbers, one after the other.
        var expected = 1;
        foreach (var id in tables.Missions.Ids.Order())
            if (id != expected++)
            {
                yield return new("mission", $"id {id}", $"the levels end before it: there is no mission {expected - 1}");
                break;
            }
        foreach (var mission in tables.Missions.EachItem)
            if (!content.Exists($"levels/{mission.Asset}.xml"))
                yield return new("mission", $"id {mission.Id}", $"there is no level \"{mission.Asset}\"{(mission.Asset.EndsWith(".xml", StringComparison.Ordinal) ? ": its name ends before \".xml\"" : "")}");
        if (tables.Missions.Count == 0)
            yield return new("mission", "", "there is no level to play");

        if (tables.Chapter.EpisodesOrder.Count == 0)
            yield return new("episode", "", "there is no island to play on");
        foreach (var episode in tables.Chapter.EpisodesOrder)
            if (tables.GameLevels.GetMainLevelForChapter(episode) is var level && (level == 0 || !content.Exists($"map/{tables.GameLevels.LevelAsset(level)}.json")))
                yield return new("gameLevels", level == 0 ? "" : $"id {level}", $"episode {episode} has no island in content/map to begin on");
        if (!tables.GameLevels.Contains(1))
            yield return new("gameLevels", "", "there is no level 1, on which everybody begins");

        foreach (var group in tables.CharactersGroup.EachItem)
            if (!group.Characters.Any(character => tables.Npc.TryGetByStringId(character.Id, out _)))
                yield return new("charactersGroup", $"id {group.Id}", "a group needs somebody who walks");
        if (!tables.CharactersGroup.TryGetGroup(1, out _))
            yield return new("charactersGroup", "", "there is no group 1, which walks the map at first");

        foreach (var item in (int[])[Reward.GoldId, Reward.HeartsId, Reward.EnergyId])
            if (!tables.Items.Contains(item))
                yield return new("item", "", $"there is no item {item}, which the game itself counts");
        if (tables.Rule.Energy is { Capacity: < 1 or > 1000 } or { RefillSpeed: < 1 })
            yield return new("rule", "", "hearts need a capacity from 1 to 1000 and a timeCost of at least a second: else nobody would ever have one");

        foreach (var endless in new Consequences(tables).WithoutEnd())
            yield return endless;
    }
}
