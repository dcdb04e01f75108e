using Cloudlift.Autoplay;
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Game.Match3;
using Cloudlift.Game.Match3.Levels;

const string Help = """
    dotnet run -c Release --project tools/Autoplay -- COMMAND

      check                         look through all level files for mistakes, and play each once

      play LEVEL.xml                play moves by hand; prints the board as one JSON object a line,
                                    after loading and after each move
        --moves "3,4>0,1 2,2*"      drag the piece at 3,4 upwards, then tap the one at 2,2
        --seed N                    the same seed gives the same game

      bot LEVEL.xml|FOLDER          let the computer play, to see how hard a level is
        --games N                   games a level (100)
        --threads N                 at once (as many as there are processors)
        --seed N
        --clever                    somebody who makes bombs on purpose and swaps them with each other
        --boosters                  uses hammers and gloves at any moment, also at the worst
        --moves N                   give so many moves instead of the level's own
        --ends                      also play what follows a victory, and tell how long that takes
        --json                      one JSON object a level instead of the table, with the moves left of each game won
    """;

try
{
    Log.ConsoleLevel = LogLevel.Error;
    switch (args)
    {
        case ["check"]:
            return CheckCommand.Run();
        case ["play", var level, .. var options]:
            PlayCommand.Run(level, new Options(options, "--moves", "--seed"));
            return 0;
        case ["bot", var path, .. var options]:
            BotCommand.Run(path, new Options(options, "--games", "--threads", "--seed", "--clever", "--boosters", "--moves", "--ends", "--json"));
            return 0;
        default:
            (args.Length == 0 ? Console.Out : Console.Error).WriteLine(Help);
            return args.Length == 0 ? 0 : 2;
    }
}
catch (Exception failure) when (failure is UsageException or LevelException or TuningException or IOException or UnauthorizedAccessException)
{
    Console.Error.WriteLine(failure.Message);
    return 2;
}
