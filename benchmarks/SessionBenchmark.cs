/*
 * Sends a headless game from the map to the board and back five times and prints the longest
 * single frame of each way. A change of scenes spreads over many frames, so the frames are timed
 * here one by one rather than as one step. The first round is printed too, though it carries the
 * costs of the first time.
 */
using System.Diagnostics;
using Cloudlift.Engine.Hosting;
using Cloudlift.Game;
using Cloudlift.Game.Library;
using Cloudlift.Game.Match3;
using Cloudlift.Game.Model;
using Cloudlift.Game.Session;

namespace Cloudlift.Benchmarks;

/// From the map to the board and back: the longest frame of each way, which is the change of scenes behind the curtain.
/// Wanted: at most 100 ms after the first time, pictures not included.
static class SessionBenchmark
{
    public static void Run()
    {
        using var game = new HeadlessHost();
        GameInstaller.Install(game.Stage);
        var (scenes, preloader) = (game.Stage.Container.Get<IScenes>(), game.Stage.Container.Get<IPreloaderController>());
        scenes.Exploration();
        game.Run(1);
        var mission = game.Stage.Container.Get<IMission>().MissionId;
        // Bound before the first way to the board, so that the board finds a session for the
        // mission the map stood at.
        game.Stage.Container.Bind<ILevelSession>(new Visit(mission));
        for (var time = 1; time <= 5; time++)
        {
            preloader.PreloadToM3(mission, isFull: true);
            // The preloader must already be active when this is called. Otherwise no frame runs
            // and the result is 0.
            var there = LongestFrame(game, () => !preloader.IsPreloaderActive);
            Measure.Expect(game.Stage.Find<WorldBridge>() is not null, "there is no board");
            preloader.PreloadToMap();
            // The way back is played while this line is being put together, after the preloader
            // was told to go to the map.
            Console.WriteLine($"{time}. to the board {there:0} ms, to the map {LongestFrame(game, () => !preloader.IsPreloaderActive):0} ms");
        }
    }

    /// Only looks at the board.
    sealed class Visit(int missionId) : ILevelSession
    {
        public int MissionId => missionId;
        public IReadOnlyList<M3Booster> BoosterItems => [];
        public IReadOnlyList<RebuyRewardType> GetEventBoosters() => [];
        public int FinalReward { get; set; }
        public SkinTone SkinTone => SkinTone.Light;
        /// <summary>
        /// Subscribers are accepted but not kept, since the event is never raised.
        /// </summary>
        public event Action? OnSkin { add { } remove { } }
        public void ChangeSkinTone() { }
        public void LevelBuilt(LevelXml level) { }
        public void LevelFailed() { }
    }

    /// <summary>
    /// Steps until isOver says so, without a limit on frames, so the condition has to come true
    /// through stepping alone.
    /// </summary>
    static double LongestFrame(HeadlessHost game, Func<bool> isOver)
    {
        var longest = 0.0;
        while (!isOver())
        {
            var start = Stopwatch.GetTimestamp();
            game.Step();
            longest = Math.Max(longest, Stopwatch.GetElapsedTime(start).TotalMilliseconds);
        }
        return longest;
    }
}
