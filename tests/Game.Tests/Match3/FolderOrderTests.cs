/*
 * Holds the folders of the board to the order in the list below. The source files tell in which
 * folder a type is declared, and the compiled assembly tells which types each one mentions, in its
 * signatures and in the instructions of its methods. The two are joined by the type's name, and a
 * mention of a type from a later folder is reported.
 */
using System.Reflection;
using System.Reflection.Emit;
using System.Text.RegularExpressions;
using Cloudlift.Engine.Assets;
using Cloudlift.Game.Match3;

namespace Cloudlift.Game.Tests.Match3;

/// Knowledge flows one way through the board too, so that a mechanic can be changed without reading those that it doesn't know.
public sealed partial class FolderOrderTests
{
    /// A folder uses only what stands before it. One that isn't here belongs to the folder around it.
    static readonly string[] Order =
    [
        // The words by which all of them talk, and the level as written.
        "Board/Components", "Board/Level", "Board/Tuning", "Board/Views", "Board/Geometry", "Board/Looks",
        "Board",

        "Mechanics/Colours", "Mechanics/SplitDamage", "Mechanics/Collect", "Mechanics/Locks", "Mechanics/Spawning", "Mechanics/Matching", "Mechanics/Swap",
        "Mechanics/Hints", "Mechanics/MoveSearch", "Mechanics/Reshuffle", "Mechanics/Idle", "Mechanics/Falling", "Mechanics/Emitters", "Mechanics/Teleports",
        "Mechanics/GravityHints", "Mechanics/Input", "Mechanics/Deliveries",

        "Bombs/Explosions", "Bombs/Rockets", "Bombs/Planes", "Bombs/Rainbow", "Bombs/Combos", "Bombs",

        // What an obstacle needs to be drawn.
        "Presentation/Items", "Presentation/Field",

        "Obstacles/Layered", "Obstacles/Large", "Obstacles/Covers", "Obstacles/AreaDamage", "Obstacles/TopEffects",
        "Obstacles/Pearl", "Obstacles/Vase", "Obstacles/Stone", "Obstacles/Box", "Obstacles/Cupid", "Obstacles/GiftBox", "Obstacles/FlowerBed", "Obstacles/Lyre",
        "Obstacles/Foam", "Obstacles/Bush", "Obstacles/Wheel", "Obstacles/Tray", "Obstacles/Chain", "Obstacles/Ice", "Obstacles/Sand", "Obstacles/Mist",
        "Obstacles/Carpet", "Obstacles/Fresco", "Obstacles/Walls",
        "Obstacles",

        // Planes know all that can be a goal.
        "Bombs/Planes/Search",
        "Rules/Analytics", "Rules/Mission", "Rules/Frames", "Rules/Boosters", "Rules/BoosterRewards", "Rules/AccumBonus", "Rules/EndBonus",
        "Levels", "Levels/Building", "Export", "Tutorials",

        "Presentation/Effects", "Presentation/Beam", "Presentation/Flights", "Presentation/Hud", "Presentation/Sound", "Presentation",
        "", // puts everything together
    ];

    [Fact]
    public void A_folder_of_the_board_uses_only_those_before_it()
    {
        var root = Path.GetFullPath(Path.Combine(Folder.Content().Root, "../src/Game/Match3"));
        var places = new Dictionary<string, int>();
        foreach (var path in Directory.EnumerateFiles(root, "*.cs", SearchOption.AllDirectories))
            foreach (System.Text.RegularExpressions.Match type in Declaration().Matches(File.ReadAllText(path)))
                places[type.Groups[1].Value] = PlaceOf(Path.GetRelativePath(root, Path.GetDirectoryName(path)!).Replace('\\', '/'));

        // Sorted, and each pair of types once, however often one mentions the other.
        var wrong = new SortedSet<string>();
        foreach (var type in typeof(Board).Assembly.GetTypes())
            if (Place(type) is { } place)
                foreach (var used in UsedBy(type))
                    if (Place(used) is { } other && other > place)
                        wrong.Add($"{Order[place]}: {Outer(type).Name} uses {Outer(used).Name} of {Order[other]}");
        Assert.Empty(wrong);

        // A nested type counts as its outermost one, and the part from the backtick on is cut from
        // generic names, since the source has none. Types outside the board, or without a
        // declaration found in the source, give null and are passed over.
        int? Place(Type type) => type.Namespace?.StartsWith("Cloudlift.Game.Match3", StringComparison.Ordinal) == true
            && places.TryGetValue(Outer(type).Name.Split('`')[0], out var place) ? place : null;
    }

    /// <summary>
    /// Climbs from the folder to the nearest one listed. A new "Obstacles/Abc" takes the place of
    /// "Obstacles", but a new "Mechanics/Abc" throws, because "Mechanics" alone is not listed. The
    /// empty name is reached only by files directly in the root.
    /// </summary>
    static int PlaceOf(string folder)
    {
        for (folder = folder == "." ? "" : folder; ; folder = folder[..folder.LastIndexOf('/')])
            if (Array.IndexOf(Order, folder) is >= 0 and var place)
                return place;
            else if (!folder.Contains('/'))
                throw new InvalidOperationException($"src/Game/Match3/{folder} is new: say in {nameof(FolderOrderTests)} where it stands");
    }

    /// The type that stands in a file of its own.
    static Type Outer(Type type)
    {
        while (type.DeclaringType is { } outer)
            type = outer;
        return type;
    }

    // ---- What a compiled type mentions

    const BindingFlags Declared = BindingFlags.DeclaredOnly | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.Instance | BindingFlags.Static;

    /// <summary>
    /// Keyed by the code's value, which is negative for those of two bytes: 0xfe 0x01 is looked up
    /// as 0xfe01, or -511 as a short.
    /// </summary>
    static readonly Dictionary<short, OpCode> OpCodes = typeof(OpCodes).GetFields().Select(field => (OpCode)field.GetValue(null)!).ToDictionary(code => code.Value);

    /// <summary>
    /// Gathers base, interfaces, fields, parameters and results, then what the method bodies name.
    /// Nulls, such as the base of an interface or the result of a constructor, are dropped at the
    /// end, and arrays and generics are split into their parts.
    /// </summary>
    static IEnumerable<Type> UsedBy(Type type)
    {
        var used = new List<Type?>([type.BaseType, .. type.GetInterfaces(), .. type.GetFields(Declared).Select(field => field.FieldType)]);
        foreach (var method in type.GetMethods(Declared).Cast<MethodBase>().Concat(type.GetConstructors(Declared)))
        {
            used.AddRange(method.GetParameters().Select(parameter => parameter.ParameterType));
            used.Add((method as MethodInfo)?.ReturnType);
            foreach (var member in UsedBy(method))
            {
                // Calling a method or touching a field counts as using the type that declares it.
                used.Add(member as Type ?? member.DeclaringType);
                // In a call like Add<CarpetComponent>() the component appears only as an argument
                // of the generic method, so these must be added too.
                if (member is MethodInfo { IsGenericMethod: true } generic)
                    used.AddRange(generic.GetGenericArguments());
            }
        }
        return used.OfType<Type>().SelectMany(Parts).Distinct();
    }

    /// Box<Red>[] mentions Box and Red.
    static IEnumerable<Type> Parts(Type type) => type.HasElementType ? Parts(type.GetElementType()!)
        : type.IsGenericType ? type.GetGenericArguments().SelectMany(Parts).Prepend(type.GetGenericTypeDefinition()) : [type];

    /// <summary>
    /// Walks the instructions of a body one by one and yields the member behind each token. A
    /// method without a body, such as an abstract one, yields nothing.
    /// </summary>
    static IEnumerable<MemberInfo> UsedBy(MethodBase method)
    {
        var code = method.GetMethodBody()?.GetILAsByteArray() ?? [];
        // Tokens may refer to type parameters and resolve only with these at hand. A constructor
        // has none of its own, and asking it for them would throw.
        var (ofType, ofMethod) = (method.DeclaringType!.GetGenericArguments(), method.IsGenericMethod ? method.GetGenericArguments() : null);
        for (var at = 0; at < code.Length;)
        {
            var step = OpCodes[code[at] == 0xfe ? (short)(0xfe00 | code[at + 1]) : code[at]];
            // Now at the operand, as the size is that of the code alone, one byte or two.
            at += step.Size;
            if (step.OperandType is OperandType.InlineMethod or OperandType.InlineField or OperandType.InlineType or OperandType.InlineTok)
                yield return method.Module.ResolveMember(BitConverter.ToInt32(code, at), ofType, ofMethod)!;
            // The operand must be skipped exactly, or its bytes would be read as instructions. A
            // switch holds a count and then four bytes for each target: with three targets, 4 + 12
            // = 16.
            at += step.OperandType switch
            {
                OperandType.InlineNone => 0,
                OperandType.ShortInlineBrTarget or OperandType.ShortInlineI or OperandType.ShortInlineVar => 1,
                OperandType.InlineVar => 2,
                OperandType.InlineI8 or OperandType.InlineR => 8,
                OperandType.InlineSwitch => 4 + 4 * BitConverter.ToInt32(code, at),
                _ => 4,
            };
        }
    }

    /// <summary>
    /// Matches only at the very start of a line, so nested, indented types are left out. "record
    /// struct" stands before "record", or "struct" would be taken for the name.
    /// </summary>
    [GeneratedRegex(@"^(?:public |internal |sealed |static |abstract |partial |readonly )*(?:class|interface|struct|record struct|record|enum) (\w+)", RegexOptions.Multiline)]
    private static partial Regex Declaration();
}
