using System.Text;
using Cloudlift.Autoplay;
using Cloudlift.Designer;
using Cloudlift.Engine.Desktop;
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Gallery;
using Cloudlift.Game.Library;
using Cloudlift.Game.Match3;
using Cloudlift.Game.Match3.Levels;
using Cloudlift.Game.Saves;

const string Help = """
    dotnet run --project tools/Designer -- COMMAND

      check                         names every mistake in levels, tables, islands, scenes, lessons and puzzles,
                                    with file and line, and plays each level once

      page                          shows every picture page of the game; space and backspace turn them. Capital letters
                                    on any page: F how long frames take (again: stands still, goes), P saves a picture of
                                    the whole scene, E tells what stands in the board's cell below the pointer
      page NAME                     begins with this page
        --list                      names all pages
        --save DIR [NAME...]        saves all pages, or these, as DIR/NAME.png
        --film DIR NAME             saves two seconds of a page as DIR/NAME-000.png ..., twenty pictures a second,
                                    from half a second before its picture on; of a scene all of it, two a second
        --cost NAME...              processor time that a frame of these pages takes, from their picture on,
                                    and what they take while nobody touches them
        --check NAME...             plays two seconds of these pages, and tells which pictures differ from the same ones
                                    painted from scratch
        --size 600x900 ...          in a window of this size

      newplayer DIR                 somebody who has never seen the game plays it from its first picture on. Saves two
                                    pictures a second as DIR/0000.png ..., and tells what was tapped when
        --seconds N                 so much of it (600)
        --size 600x900              in a window of this size

      play LEVEL.xml                play moves by hand; prints the board as one JSON object a line,
                                    after loading and after each move
        --moves "3,4>0,1 2,2*"      drag the piece at 3,4 upwards, then tap the one at 2,2
        --seed N                    the same seed gives the same game

      bot LEVEL.xml|FOLDER          let the computer play, to see how hard a level is ("dotnet run -c Release" is faster)
        --games N                   games a level (100)
        --threads N                 at once (as many as there are processors)
        --seed N
        --clever                    somebody who makes bombs on purpose and swaps them with each other
        --boosters                  uses hammers and gloves at any moment, also at the worst
        --moves N                   give so many moves instead of the level's own
        --ends                      also play what follows a victory, and tell how long that takes
        --json                      one JSON object a level instead of the table, with the moves left of each game won

      save                          lists the kept saves. Quit the game before you use one of these:
      save keep NAME                keeps what was played until now
      save back NAME                the next game goes on from there; what it replaces is kept as "replaced"
      save drop NAME                forgets a kept save
      save anew                     the next game begins from the start; what was played is kept as "replaced"
        --data DIR                  of the game that is played with the same words

      export ISLAND                 an island of content/map as JSON, for other programs
    """;

Console.OutputEncoding = Encoding.UTF8;
try
{
    switch (args)
    {
        case ["page", .. var options]:
            Log.ConsoleLevel = LogLevel.Error; // a page's one mistake would drown in the player's journal
            CheckCommand.TellOldTables();
            return PageCommand.Run(options);
        case ["newplayer", var folder, .. var options]:
            Log.ConsoleLevel = LogLevel.Error;
            CheckCommand.TellOldTables();
            return NewPlayerCommand.Run(folder, new Options(options, "--seconds", "--size"));
        case ["check"]:
            Log.ConsoleLevel = LogLevel.Error;
            return CheckCommand.Run();
        case ["play", var level, .. var options]:
            Log.ConsoleLevel = LogLevel.Error;
            PlayCommand.Run(level, new Options(options, "--moves", "--seed"));
            return 0;
        case ["bot", var path, .. var options]:
            Log.ConsoleLevel = LogLevel.Error;
            BotCommand.Run(path, new Options(options, "--games", "--threads", "--seed", "--clever", "--boosters", "--moves", "--ends", "--json"));
            return 0;
        case ["export", var island]:
            Log.ConsoleLevel = LogLevel.Error;
            ExportCommand.Run(island);
            return 0;
        case ["save", .. var words]:
            Log.ConsoleLevel = LogLevel.Error;
            SaveCommand.Run(words);
            return 0;
        case [] or ["--help" or "-h", ..]:
            Console.WriteLine(Help);
            return 0;
        default:
            throw new UsageException($"These words are not understood: {string.Join(' ', args)}{Environment.NewLine}{Help}");
    }
}
catch (Exception failure) when (failure is UsageException or WindowException or LevelException or TuningException or StorageException or ArgumentException or InvalidDataException or LibraryException or IOException or UnauthorizedAccessException)
{
    Console.Error.WriteLine(failure.Message);
    return 2;
}
