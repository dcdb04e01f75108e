using System.Text;
using Cloudlift.Engine.Assets;
using Cloudlift.Game.Library;
using Cloudlift.LibraryBuilder;

// Checks the design tables in content/library and joins them into content/lib/lib.json, which the game reads.
// Mistakes are printed the way build tools print them, so that editors lead to the file.
Console.OutputEncoding = Encoding.UTF8;
var content = args.Length > 0 ? new Folder(args[0]) : Folder.Content();

var mistakes = LibraryCheck.Run(content);
foreach (var (table, record, field, reason) in mistakes)
    Console.WriteLine($"{content.Resolve($"{LibrarySources.FolderName}/{table}.json")} : error DESIGN: "
        + string.Join(", ", new[] { record, field, reason }.Where(part => part.Length > 0)));
if (mistakes.Count > 0)
    return 1;

content.Write("lib/lib.json", LibrarySources.Join(content));
Console.WriteLine("The design tables fit together.");
return 0;
