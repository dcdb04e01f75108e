using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Chance;
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Game.Match3;

/// The board of a scene: made and updated with it, gone with it. Everything else in the scene gets it injected.
public sealed class WorldBridge : Component, IInstaller, IUpdated
{
    [Inject(Optional = true)] readonly IMatch3SoundDispatcher? sounds = null;

    public Board Board { get; private set; } = null!;

    /// The same level with the same seed and moves is the same game, also without a window.
    public int Seed { get; private set; }

    // Others reach for the board as soon as they are created.
    protected override int Order => -1001;

    public void Install(Container container)
    {
        // Chance of its own: what sounds and pictures draw must not change the game.
        Seed = (int)Stage.Random.NewSeed();
        var random = new RandomHelper();
        random.Restart(Seed);
        Board = new Board(Rulebook.All, Tuning(container.Get<AssetStore>().Content), random);
        container.Bind(Board);
        container.Bind<IMissionEvents>(Board.Mission);
    }

    protected override void Created()
    {
        if (sounds != null)
            Board.Views.Sounds = sounds;
    }

    public void Update() => Board.Update(Time.Delta);

    protected override void Destroyed()
    {
        Board.LifeTime.Destroy();
        Board.Dispose();
    }

    static List<KeyValuePair<M3Setting, float>> Tuning(Folder content)
    {
        try { return TuningFile.Read(content); }
        catch (Exception failure) when (failure is TuningException or IOException)
        {
            Log.Error($"[MATCH 3] {failure.Message}. The board plays with its usual times and speeds.");
            return [];
        }
    }
}
