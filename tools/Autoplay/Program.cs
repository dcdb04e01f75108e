using Cloudlift.Engine.Assets;
using Cloudlift.Game.Match3.Levels;

const string Help = """
    dotnet run --project tools/Autoplay -- COMMAND
      check   look through all level files for mistakes
    """;

if (args is not ["check"])
{
    Console.WriteLine(Help);
    return args.Length == 0 ? 0 : 2;
}

var complaints = LevelCheck.CheckAll(Folder.Content());
foreach (var complaint in complaints)
    Console.WriteLine(complaint);
Console.WriteLine(complaints.Count == 0 ? "All levels are in order." : $"{complaints.Count} to mend");
return complaints.Count == 0 ? 0 : 1;
