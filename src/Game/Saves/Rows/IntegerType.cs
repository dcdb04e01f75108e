namespace Cloudlift.Game.Saves;

/// What a stored number means.
public enum IntegerType
{
    missionId = 0, // the match-3 level to play next
    skinTone = 1,
    episodeId = 2,
    seed = 3,
    lastCompleteQuest = 4,
    lastLevel = 5,
    cnt = 6, // of the last server command
    craftsCount = 7,
    charactersGroupId = 8,
    boardSkills = 9, // a bit for each
}
