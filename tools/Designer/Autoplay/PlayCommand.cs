/*
 * Replays given moves on one level with a fixed seed and writes the state as one line of JSON
 * before the first move and after each one. Run has Parse read all moves first, so a misspelt one
 * stops the command before anything is printed. Print also moves the game on: it lets the board
 * come to rest before it writes, so each move meets a board at rest.
 */
using System.Globalization;
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.RegularExpressions;
using Cloudlift.Designer;
using Cloudlift.Game.Match3;
using Cloudlift.Game.Match3.Levels;

namespace Cloudlift.Autoplay;

/// Plays a list of moves and prints the board after each of them.
static partial class PlayCommand
{
    /// Long enough for a win or a loss to show, and too short for a board without moves to be mixed.
    const float Rest = 1.5f;

    /// <summary>
    /// Leaves characters such as &gt; and non-Latin letters readable instead of escaping them; the
    /// text goes to a console, not into a web page.
    /// </summary>
    static readonly JsonSerializerOptions Json = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    /// No direction is a tap.
    readonly record struct Move(Cell Cell, Cell? Direction);

    /// <summary>
    /// Without moves, only step 0 is printed. The list is played through even when the game is over
    /// before its end.
    /// </summary>
    public static void Run(string path, Options options)
    {
        var moves = Parse(options.Text("--moves", ""));
        var level = LevelReader.Read(File.ReadAllText(path), path);
        using var game = new LevelGame(level, options.Number("--seed", 1));
        Print(game, 0);
        for (var step = 0; step < moves.Count; step++)
        {
            if (moves[step].Direction is { } direction)
                game.Adapter.MakeSwipe(moves[step].Cell, direction);
            else
                game.Adapter.MakeDoubleClick(moves[step].Cell);
            Print(game, step + 1);
        }
    }

    static List<Move> Parse(string text)
    {
        var moves = new List<Move>();
        foreach (var word in text.Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            var match = MoveText().Match(word);
            if (!match.Success)
                throw new UsageException($"\"{word}\" is no move. Write 3,4>0,1 to drag the piece at 3,4 upwards, or 3,4* to tap it");
            var cell = new Cell(Number(match, "x"), Number(match, "y"));
            // 3,4>0,1 gives the cell 3,4 and the direction 0,1; 3,4* leaves dx unmatched, so the
            // direction is null.
            moves.Add(new(cell, match.Groups["dx"].Success ? new(Number(match, "dx"), Number(match, "dy")) : null));
        }
        return moves;
    }

    /// <summary>
    /// One of dx and dy has to be 0 and the other 1 or -1, so slanting or longer drags don't match.
    /// Four digits at most keep int.Parse from overflowing.
    /// </summary>
    [GeneratedRegex(@"^(?<x>-?\d{1,4}),(?<y>-?\d{1,4})(\*|>((?<dx>0),(?<dy>-?1)|(?<dx>-?1),(?<dy>0)))$")]
    private static partial Regex MoveText();

    static int Number(System.Text.RegularExpressions.Match match, string group) => int.Parse(match.Groups[group].Value, CultureInfo.InvariantCulture);

    static void Print(LevelGame game, int step)
    {
        // Rest plays the last move out. Without this, the next move could meet pieces that are
        // still falling.
        if (!game.Rest(Rest))
            throw new UsageException($"Step {step}: after {LevelGame.Patience} s of game time the board is still busy");
        // Read before the export below, which steps the game on and would add its own frames to
        // the time.
        var (time, state) = (Math.Round(game.Time, 2), game.State);
        for (var export = game.Adapter.GetFieldInfo(); export.MoveNext();)
            game.Step();

        // FieldInfo is read only here, once the export has run to its end.
        Console.WriteLine(new JsonObject
        {
            ["step"] = step,
            ["time"] = time,
            ["state"] = state,
            ["moves"] = game.Board.Mission.MovesCount,
            ["goals"] = new JsonArray([.. Goals(game.Board).Select(goal => new JsonObject { ["item"] = goal.Item.ToString(), ["left"] = goal.Left })]),
            ["board"] = ExportHelper.ToJson(game.Adapter.FieldInfo),
        }.ToJsonString(Json));
    }

    /// In the order of the level. More may have been collected than was asked for.
    static IEnumerable<(VisualTags Item, int Left)> Goals(Board board) =>
        board.World.Query<MissionGoalComponent, TagDataComponent, GoalAmountComponent>().ToArray()
            .Select(goal => (board.World.Get<TagDataComponent>(goal).VisualTag, Math.Max(0, board.World.Get<GoalAmountComponent>(goal).Value)));
}
