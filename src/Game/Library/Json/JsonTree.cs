using System.Buffers.Text;
using System.Globalization;
using System.Runtime.CompilerServices;
using System.Text;
using System.Text.Json;

namespace Cloudlift.Game.Library;

enum JsonKind : byte { Absent, Null, True, False, Number, Text, List, Object }

/// A parsed JSON text: its values in a row, each object and list followed by what it holds.
/// The standard JsonDocument could take its place. With it the game needs 0.2 to 0.3 seconds more of the processor until the map is
/// there, when most code is still compiled in haste; a document of 5 MB takes twice as long and three times the memory on the way.
/// `benchmarks -- start` and `library` measured it.
sealed class JsonTree(int words = 16)
{
    const int DeepestNesting = 64;

    struct Value
    {
        public JsonKind Kind;

        // Places in the text; names are without their quotes, and both still have their escapes.
        public int NameStart, NameLength, Start, Length;

        // The value behind this one and all that it holds.
        public int Next;
    }

    // The same few words (faces, people, icons) stand in thousands of records: one string for each is enough.
    readonly string?[] words = new string?[words];
    Value[] values = new Value[32];
    int count;
    ReadOnlyMemory<byte> text;

    /// Takes the value at the start of another text in place of the one before, and says how long it is.
    /// Values of the one before must not be used any more.
    public int Parse(ReadOnlyMemory<byte> json)
    {
        text = json;
        count = 0;
        var scanner = new JsonScanner(json.Span);
        ReadValue(ref scanner, 0, 0, 0);
        return scanner.Position;
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    void ReadValue(ref JsonScanner scanner, int nameStart, int nameLength, int depth)
    {
        if (depth > DeepestNesting)
            throw scanner.Mistake("too many objects within each other");
        var first = scanner.Peek();
        var (index, start) = (count++, scanner.Position);
        if (index == values.Length)
            Array.Resize(ref values, index * 2);

        var kind = JsonKind.Number;
        switch (first)
        {
            case (byte)'{':
                kind = JsonKind.Object;
                for (var more = scanner.Enter('}'); more; more = scanner.More('}'))
                {
                    scanner.Peek();
                    var name = scanner.Position + 1;
                    scanner.SkipText();
                    var length = scanner.Position - 1 - name;
                    scanner.Take(':');
                    ReadValue(ref scanner, name, length, depth + 1);
                }
                break;
            case (byte)'[':
                kind = JsonKind.List;
                for (var more = scanner.Enter(']'); more; more = scanner.More(']'))
                    ReadValue(ref scanner, 0, 0, depth + 1);
                break;
            case (byte)'"':
                kind = JsonKind.Text;
                scanner.SkipText();
                break;
            case (byte)'t':
                kind = JsonKind.True;
                scanner.SkipWord("true"u8);
                break;
            case (byte)'f':
                kind = JsonKind.False;
                scanner.SkipWord("false"u8);
                break;
            case (byte)'n':
                kind = JsonKind.Null;
                scanner.SkipWord("null"u8);
                break;
            default:
                scanner.SkipNumber();
                break;
        }
        values[index] = new()
        {
            Kind = kind, NameStart = nameStart, NameLength = nameLength, Start = start, Length = scanner.Position - start, Next = count,
        };
    }

    public JsonKind KindOf(int value) => values[value].Kind;

    public ReadOnlySpan<byte> TextOf(int value) => text.Span.Slice(values[value].Start, values[value].Length);

    /// The first value inside an object or list, or -1.
    public int First(int container) => values[container].Next > container + 1 ? container + 1 : -1;

    /// The value behind this one in the same object or list, or -1.
    public int Next(int value, int container) => values[value].Next < values[container].Next ? values[value].Next : -1;

    /// The member of that name, or -1.
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public int Member(int container, string name)
    {
        var end = values[container].Next;
        for (var member = container + 1; member < end; member = values[member].Next)
            if (values[member].NameLength == name.Length && Ascii.Equals(text.Span.Slice(values[member].NameStart, name.Length), name))
                return member;
        return -1;
    }

    public string NameOf(int member) => Unquote(text.Span.Slice(values[member].NameStart - 1, values[member].NameLength + 2));

    public string StringOf(int value) => Unquote(TextOf(value));

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public int IntOf(int value)
    {
        var number = TextOf(value);
        return Utf8Parser.TryParse(number, out int whole, out var used) && used == number.Length
            ? whole
            : (int)double.Parse(number, NumberStyles.Float, CultureInfo.InvariantCulture);
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    string Unquote(ReadOnlySpan<byte> quoted)
    {
        if (!quoted.Contains((byte)'\\'))
        {
            var plain = quoted[1..^1];
            if (plain.Length is 0 or > 32)
                return Encoding.UTF8.GetString(plain);
            var hash = plain.Length;
            foreach (var letter in plain)
                hash = hash * 31 + letter;
            ref var word = ref words[(uint)hash % (uint)words.Length];
            return word != null && Ascii.Equals(plain, word) ? word : word = Encoding.UTF8.GetString(plain);
        }
        var reader = new Utf8JsonReader(quoted);
        reader.Read();
        return reader.GetString()!;
    }
}
