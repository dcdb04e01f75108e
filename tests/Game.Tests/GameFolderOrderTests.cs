using System.Text.RegularExpressions;
using Cloudlift.Engine.Assets;

namespace Cloudlift.Game.Tests;

/// Knowledge flows one way through the house, so that a room can be changed without reading those that it doesn't know.
public sealed partial class GameFolderOrderTests
{
    /// A room uses only what stands before it.
    static readonly string[] Rooms =
    [
        "Core", "Saves", "Library", "Model", "Gui", "Match3", "Transactions", "Analytics", "Network", "Windows", "Session",
        "Map/Field", "Map/Ground", "Map/Screen", "Map/Rewards", "Map/Npcs", "Map/Objects", "Map/Targets", "Map/Windows", "Map/Hud", "Map/Touch",
        "Map/Timelines", "Map/Puzzles", "Map/VisualActions", "Map/Tutorials", "Map", "Startup",
        "", // puts everything together
    ];

    [Fact]
    public void A_room_uses_only_those_before_it()
    {
        var game = Path.GetFullPath(Path.Combine(Folder.Content().Root, "../src/Game"));
        var wrong = new List<string>();
        foreach (var path in Directory.EnumerateFiles(game, "*.cs", SearchOption.AllDirectories))
        {
            var name = Path.GetRelativePath(game, path).Replace('\\', '/');
            if (name.StartsWith("obj/", StringComparison.Ordinal) || name.StartsWith("bin/", StringComparison.Ordinal))
                continue;
            var room = RoomOf(name[..Math.Max(0, name.LastIndexOf('/'))]);
            foreach (Match used in UsingLine().Matches(File.ReadAllText(path)))
                if (Array.IndexOf(Rooms, RoomOf(used.Groups[1].Value.Replace('.', '/'))) > Array.IndexOf(Rooms, room))
                    wrong.Add($"{name} uses {used.Groups[1].Value}");
        }
        Assert.Empty(wrong);
    }

    /// On the board the rules report, and pictures follow: only sheets, which tell all that is known about a kind, name its look.
    [Fact]
    public void The_boards_rules_name_no_picture()
    {
        var board = Path.GetFullPath(Path.Combine(Folder.Content().Root, "../src/Game/Match3"));
        string[] Files(string room) => Directory.GetFiles(Path.Combine(board, room), "*.cs", SearchOption.AllDirectories);
        var looks = Files("Presentation").Concat(Files("Board/Looks")).SelectMany(path => Declaration().Matches(File.ReadAllText(path))).Select(type => type.Groups[1].Value).ToHashSet();
        looks.Remove("ViewStrategy"); // also what views call the part of them that only some kinds have
        Assert.Empty(from room in new[] { "Board", "Mechanics", "Rules", "Bombs" }
                     from path in Files(room)
                     where !path.EndsWith("Sheets.cs", StringComparison.Ordinal) && !path.EndsWith("ItemKind.cs", StringComparison.Ordinal) && !path.Contains("Looks", StringComparison.Ordinal)
                     let code = Comment().Replace(File.ReadAllText(path), "")
                     from word in Word().Matches(code).Select(word => word.Value).Distinct()
                     where looks.Contains(word)
                     select $"{Path.GetFileName(path)} names {word}");
    }

    /// The innermost room around a folder; every folder of the game stands in the list.
    static string RoomOf(string folder)
    {
        for (var room = folder; ; room = room[..room.LastIndexOf('/')])
            if (Rooms.Contains(room))
                return room;
            else if (!room.Contains('/'))
                throw new InvalidOperationException($"src/Game/{folder} is a new room: say in {nameof(GameFolderOrderTests)} where it stands, and in docs/architecture.md what is in it");
    }

    [GeneratedRegex(@"^using (?:static )?Cloudlift\.Game\.([\w.]+);", RegexOptions.Multiline)]
    private static partial Regex UsingLine();

    [GeneratedRegex(@"^(?:public |internal |sealed |static |abstract |partial |readonly )*(?:class|interface|struct|record struct|record|enum) (\w+)", RegexOptions.Multiline)]
    private static partial Regex Declaration();

    [GeneratedRegex(@"//.*|""[^""]*""")]
    private static partial Regex Comment();

    [GeneratedRegex(@"\b[A-Z]\w+")]
    private static partial Regex Word();
}
