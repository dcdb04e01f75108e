using System.Text;
using Cloudlift.Checks;
using Cloudlift.Engine.Assets;

// The build runs this: it checks what designers edit, and joins the tables of content/library into content/lib/lib.json, which the game reads.
// Mistakes are printed the way build tools print them, so that editors lead to the file.
Console.OutputEncoding = Encoding.UTF8;
var content = args.Length > 0 ? new Folder(args[0]) : Folder.Content();

var mistakes = ContentCheck.Run(content).Where(mistake => !mistake.IsNote).ToArray();
foreach (var (file, line, column, reason) in mistakes)
    Console.WriteLine($"{content.Resolve(file)}({Math.Max(line, 1)},{Math.Max(column, 1)}) : error DESIGN: {reason}");
if (mistakes.Length > 0)
    return 1;
content.Write(LibrarySources.Joined, LibrarySources.Join(content));
return 0;
