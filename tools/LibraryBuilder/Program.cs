using System.Text;
using Cloudlift.Engine.Assets;
using Cloudlift.Game.Library;
using Cloudlift.LibraryBuilder;

// Checks the design tables in content/library and the game levels in content/map, and joins the tables into
// content/lib/lib.json, which the game reads.
// Mistakes are printed the way build tools print them, so that editors lead to the file.
Console.OutputEncoding = Encoding.UTF8;
var content = args.Length > 0 ? new Folder(args[0]) : Folder.Content();

var mistakes = LibraryCheck.Run(content);
foreach (var (table, record, field, reason) in mistakes)
    Console.WriteLine($"{content.Resolve($"{LibrarySources.FolderName}/{table}.json")} : error DESIGN: "
        + string.Join(", ", new[] { record, field, reason }.Where(part => part.Length > 0)));
if (mistakes.Count > 0)
    return 1;

var library = new LibraryImpl();
library.LoadLibrary(LibrarySources.Join(content));
var onMap = GameLevelCheck.Run(content, library);
foreach (var (file, line, column, reason) in onMap)
    Console.WriteLine($"{content.Resolve(file)}({Math.Max(line, 1)},{Math.Max(column, 1)}) : error DESIGN: {reason}");
if (onMap.Count > 0)
    return 1;

content.Write("lib/lib.json", LibrarySources.Join(content));
Console.WriteLine("The design tables fit together, and so do the islands.");
return 0;
