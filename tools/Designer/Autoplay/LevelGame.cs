using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Chance;
using Cloudlift.Game.Match3;

namespace Cloudlift.Autoplay;

/// One game of a level, without a window, in game time that runs as fast as the machine allows.
sealed class LevelGame : IDisposable
{
    /// In game seconds. A board that takes longer to come to rest never will.
    public const float Patience = 60;

    const float LongestEnd = 600;

    static readonly Lazy<IReadOnlyList<KeyValuePair<M3Setting, float>>> Tuning = new(() => TuningFile.Read(Folder.Content()));

    readonly float start;

    public LevelGame(LevelXml level, int seed)
    {
        var random = new RandomHelper();
        random.Restart(seed);
        Board = new Board(Rulebook.All, Tuning.Value, random);
        Adapter = new M3TestAdapter(Board);
        Board.Mission.OnMissionComplete += (victory, _) => State = victory ? "won" : "lost";
        Adapter.Load(level);
        start = Board.Now;
    }

    public Board Board { get; }
    public M3TestAdapter Adapter { get; }

    /// "playing", "won" or "lost".
    public string State { get; private set; } = "playing";
    public bool IsOver => State != "playing";

    /// Since play began, in game seconds.
    public float Time => Board.Now - start;

    public event Action? Stepped;

    public void Step()
    {
        Board.Update(M3TestAdapter.Frame);
        Stepped?.Invoke();
    }

    /// Plays on until nothing has moved for so many seconds; false when that never happens.
    public bool Rest(float seconds)
    {
        var idle = Board.World.Query<IdleComponent>();
        var end = Time + Patience;
        for (var rest = 0f; rest < seconds; rest = idle.IsEmpty || Board.Flights.Flying.Any(flight => flight is GoalFlight) ? 0 : rest + M3TestAdapter.Frame)
        {
            if (Time > end)
                return false;
            Step();
        }
        return true;
    }

    /// What follows a victory; false when that never ends.
    public bool PlayEnd()
    {
        Board.World.Create(new BoosterRewardReadyComponent());
        Board.World.Create(new FinishStateComponent());
        var (bonus, latest) = (new EndBonus(Board), Time + LongestEnd);
        while (!bonus.Proceed() && Time < latest)
            Step();
        return Time < latest;
    }

    public void Dispose() => Board.Dispose();
}
