using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Game.Match3;

/// Turns the end of the level into what the scene does about it.
public class MissionFinishHandler : Component
{
    [Inject] readonly IMissionEvents missionEvents = null!;

    public Action? OnGameVictory { get; init; }
    /// The moves are spent.
    public Action? OnGameDefeat { get; init; }
    /// No move was possible.
    public Action? OnGameForceDefeat { get; init; }

    protected override void Created() => missionEvents.OnMissionComplete += MissionFinish;
    protected override void Destroyed() => missionEvents.OnMissionComplete -= MissionFinish;

    protected virtual void MissionFinish(bool victory, bool forced) =>
        (victory ? OnGameVictory : forced ? OnGameForceDefeat : OnGameDefeat)?.Invoke();
}
