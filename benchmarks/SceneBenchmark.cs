/*
 * Measures an island first at rest and then with a scripted scene playing on it, so that the two
 * frame times can be compared. It then pauses the scene and moves its time by hand, which leaves
 * out the rest of the frame. The order matters: the later steps use the scene started by the
 * earlier one.
 */
using Cloudlift.Engine.Animation;
using Cloudlift.Engine.Hosting;
using Cloudlift.Game;
using Cloudlift.Game.Map.Timelines;

namespace Cloudlift.Benchmarks;

/// Six people who walk, work and carry each other about, a ferry, the camera, a bubble and music. Wanted: at most 0.3 ms a frame
/// without drawing more than the island at rest, not a byte allocated, and a beginning within one frame.
static class SceneBenchmark
{
    /// <summary>
    /// The entries go into the script array below, whose scene lasts 60 seconds. The longest end
    /// just before that: 1 + 58 = 59 and 0.1 + 59 = 59.1.
    /// </summary>
    const string Lines = """
        { "at": 0, "camera": "ferry", "zoom": 4, "for": 40 }, { "at": 0, "music": "lullaby_spoon", "for": 3 }, { "at": 0, "sound": "*", "volume": 0.2, "for": 30 },
        { "at": 0, "thing": "ferry", "look": "objects_1/112_1_sails", "to": [10, 8] }, { "at": 0, "thing": "ferry", "shift": [8, 2], "up": 2, "turn": 20, "for": 58 },
        { "at": 0, "thing": 108, "look": 1, "pace": 0.2 },
        { "at": 0, "who": "Mara", "with": "ferry", "shift": [0.5, -0.1], "up": 0.5, "does": "wave" }, { "at": 0, "who": "Wisp", "with": "Mara", "does": "hold" },
        { "at": 0, "who": "Boy", "to": [8, 8] }, { "at": 1, "who": "Boy", "to": [[9, 9], [10, 12], [14, 12], [12, 8]], "for": 58 },
        { "at": 0, "who": "Osric", "to": [9, 10], "does": "work", "looks": "ferry" }, { "at": 0, "who": "Tamo", "to": [9, 6], "does": "cheer", "looks": "Boy" },
        { "at": 0, "who": "Biscuit", "to": [11, 6], "does": "chew" }, { "at": 0.1, "who": "Tamo", "says": "BUBBLE_SOFTLY", "for": 59 }
        """;

    public static void Run()
    {
        using var game = new HeadlessHost();
        GameInstaller.Install(game.Stage);
        game.Open(Island.Scene(Island.Read(game, "Kettle")));
        Island.Settle(game);
        Measure.Run("A frame at rest", () => game.Step(), 1_000);

        var timelines = game.Stage.SceneContainer.Get<MapTimelineController>();
        var script = SceneScript.Parse($$"""{ "island": "Kettle", "length": 60, "script": [{{Lines}}] }""", "benchmark");
        // Ten warm-up rounds and ten timed ones each start the scene anew, with a tenth of a
        // second of play between them.
        Measure.Run("A scene begins", () => timelines.Play("benchmark", script, ClipEnd.Hold), times: 10, before: () => game.Run(0.1f));
        // The last entries begin at second 1, so by now all have begun.
        game.Run(4);
        Measure.Run("A frame of a scene", () => game.Step(), 3_000);
        var playing = timelines.Current!;
        playing.Paused = true;
        // With the warm-up there are 3,030 steps of 0.01, so the time goes from 10 to about 40.3
        // seconds and stays inside the scene.
        var time = 10f;
        Measure.Run("The scene's own part of it", () => playing.Seek(time += 0.01f), 3_000);
    }
}
