using Cloudlift.Game.Library;
using Cloudlift.Game.Model;

namespace Cloudlift.Game.Match3;

/// Who sends the player into a level.
public interface ILevelSession
{
    int MissionId { get; }

    /// Taken along by the player.
    IReadOnlyList<M3Booster> BoosterItems { get; }

    /// Given at the start by the events that run.
    IReadOnlyList<RebuyRewardType> GetEventBoosters();

    /// The stars that the end of a won level has earned, 5 at most.
    int FinalReward { get; set; }

    SkinTone SkinTone { get; }
    event Action? OnSkin;
    void ChangeSkinTone();

    /// The level stands; its goals and its bonus are known.
    void LevelBuilt(LevelXml level);

    /// The level can't be played: away with the curtain and back to the map, with nothing lost.
    void LevelFailed();
}
