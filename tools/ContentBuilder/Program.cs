/*
 * Looks up the first argument in a table of commands and hands the others to the action found
 * there. Each action looks for the content folder only when it runs, so the help also appears
 * outside the repository. The exit code is 0 after a finished command or a call without arguments,
 * 2 for an unknown command and 1 for mistakes in the content. Other exceptions pass through with
 * their stack trace.
 */
using Cloudlift.ContentBuilder;
using Cloudlift.ContentBuilder.Art;
using Cloudlift.ContentBuilder.Sounds;

// Makes the finished pictures and sounds under content/ from their readable sources.
// docs/content.md tells how to add something; the game itself never needs this tool.

var commands = new Dictionary<string, (string Help, Action<string[]> Run)>
{
    ["art"] = ("[name ...]  draw the picture lists of content/art/lists into atlases (all, or the named ones)",
        names => ArtBuilder.Build(ContentFolder.Find(), names)),
    ["sounds"] = ("[part of a name ...]  play the scores of content/sounds/scores into sound files (all, or the named ones)",
        names => SoundBuilder.Build(ContentFolder.Find(), names)),
    ["all"] = ("everything", _ =>
    {
        // If the pictures throw, the sounds are not begun.
        ArtBuilder.Build(ContentFolder.Find(), []);
        SoundBuilder.Build(ContentFolder.Find(), []);
    }),
    ["apart"] = ("folder  for publishing: atlases of which little is seen at a time, with an image for each large picture",
        rest => PicturesApart.Make(ContentFolder.Find(), rest)),
    ["look"] = ("name file.png [part of a picture's name]  show an atlas with the names of its pictures",
        rest => LookSheet.Save(ContentFolder.Find(), rest)),
};

try
{
    if (args.Length == 0 || !commands.TryGetValue(args[0], out var command))
    {
        Console.WriteLine("dotnet run --project tools/ContentBuilder -- COMMAND");
        foreach (var (name, (help, _)) in commands)
            Console.WriteLine($"  {name,-7} {help}");
        return args.Length == 0 ? 0 : 2;
    }
    command.Run(args[1..]);
    return 0;
}
catch (Exception error) when (error is ContentException || error is AggregateException all && all.InnerExceptions.All(one => one is ContentException))
{
    // Parallel loops gather what their bodies throw in an AggregateException; each mistake in it
    // gets its own line.
    foreach (var one in error is AggregateException several ? several.InnerExceptions.AsEnumerable() : [error])
        Console.Error.WriteLine(one.Message);
    return 1;
}
