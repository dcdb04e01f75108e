using System.Text;
using Cloudlift.Checks;
using Cloudlift.Engine.Assets;

// Checks what designers edit, and joins the tables of content/library into content/lib/lib.json, which the game reads:
//     Checks CONTENT-FOLDER [--build]
// For the build mistakes are printed the way build tools print them, so that editors lead to the file.
Console.OutputEncoding = Encoding.UTF8;
var content = args.Length > 0 ? new Folder(args[0]) : Folder.Content();

var mistakes = ContentCheck.Run(content).Where(mistake => !mistake.IsNote).ToArray();
foreach (var mistake in mistakes)
    Console.WriteLine(args.Contains("--build")
        ? $"{content.Resolve(mistake.File)}({Math.Max(mistake.Line, 1)},{Math.Max(mistake.Column, 1)}) : error DESIGN: {mistake.Reason}"
        : $"content/{mistake}");
if (mistakes.Length > 0)
    return 1;
content.Write(LibrarySources.Joined, LibrarySources.Join(content));
return 0;
