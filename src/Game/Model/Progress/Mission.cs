namespace Cloudlift.Game.Model;

public enum SkinTone { Light, Dark }

/// The match-3 level that comes next, and how the player's character looks.
public interface IMission
{
    int MissionId { get; }
    SkinTone SkinTone { get; }

    /// A level was won: carries its id. MissionId still holds it then.
    event Action<VisitorCase<int>>? OnMissionComplete;
}

public interface IMissionCmd
{
    void SetMission(int id);
}

/// For transactions only.
public interface IMissionInternal : IMission, IMissionCmd
{
    /// A victory leads on to the next level; a defeat changes nothing.
    void MissionFinish(bool isVictory);
    void ChangeSkin();
}
