using Cloudlift.Engine.Diagnostics;
using Cloudlift.Game.Saves;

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

public sealed class Mission(Storage storage) : BaseModel, IMissionInternal
{
    readonly IntegerValuesStorage intStorage = new(storage);

    public event Action<VisitorCase<int>>? OnMissionComplete;

    public override void Init() => intStorage.Fill(IntegerType.missionId, IntegerType.skinTone);

    public int MissionId => intStorage.GetInt(IntegerType.missionId, fallback: 1);
    public SkinTone SkinTone => (SkinTone)intStorage.GetInt(IntegerType.skinTone);

    public void SetMission(int id) => intStorage.number[IntegerType.missionId] = id;

    public void MissionFinish(bool isVictory)
    {
        if (!isVictory)
            return;
        var finished = MissionId;
        OnMissionComplete.Tell(new(finished, VisitorFlags.Mission));
        SetMission(finished + 1);
    }

    public void ChangeSkin() =>
        intStorage.number[IntegerType.skinTone] = SkinTone == SkinTone.Dark ? (int)SkinTone.Light : (int)SkinTone + 1;
}
