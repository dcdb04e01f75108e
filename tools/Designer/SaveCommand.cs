using Cloudlift.Engine.Assets;
using Cloudlift.Game.Saves;

namespace Cloudlift.Designer;

/// Keeps what is played under a name, and brings it back.
static class SaveCommand
{
    public const string Help = "Write: save, save keep NAME, save back NAME, save drop NAME, save anew";

    public static void Run(string[] words)
    {
        var data = Folder.PersonalData();
        if (words is [.. var before, "--data", var folder])
            (words, data) = (before, new Folder(folder));
        var tool = new SavesTool(data, program: new Folder(AppContext.BaseDirectory));
        switch (words)
        {
            case []:
                var names = tool.GetSaveList();
                Console.WriteLine(names.Count == 0 ? $"No save of {data.Root} is kept yet. To keep what was played until now: save keep NAME" : $"Kept saves of {data.Root}:");
                foreach (var name in names.OrderByDescending(tool.TimeOf))
                    Console.WriteLine($"  {tool.TimeOf(name):yyyy-MM-dd HH:mm}  {name}");
                break;
            case ["keep", var name]:
                tool.Keep(name);
                Console.WriteLine($"What was played until now is kept as \"{name}\". To get it back: save back {Quoted(name)}");
                break;
            case ["back", var name]:
                tool.LoadSave(name);
                Console.WriteLine($"The next game goes on from \"{name}\". What was played last is kept as \"{SavesTool.Replaced}\".");
                break;
            case ["drop", var name]:
                tool.Forget(name);
                Console.WriteLine($"\"{name}\" is gone.");
                break;
            case ["anew"]:
                Console.WriteLine(tool.BeginAnew()
                    ? $"The next game begins from the start. What was played until now is kept as \"{SavesTool.Replaced}\"."
                    : "Nothing was played yet: the next game begins from the start.");
                break;
            default:
                throw new UsageException(Help);
        }
    }

    static string Quoted(string name) => name.Contains(' ') ? $"\"{name}\"" : name;
}
