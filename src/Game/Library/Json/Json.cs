using System.Collections;
using System.Globalization;
using System.Runtime.CompilerServices;
using System.Text;
using Cloudlift.Engine.Diagnostics;

namespace Cloudlift.Game.Library;

/// A value of a JSON document that design tables are read from. A missing member is a value too, and every
/// conversion has an answer for it: documents leave out what is zero, empty or false.
public readonly struct Json
{
    // None for an absent value.
    readonly JsonTree? tree;
    readonly int value;
    readonly ReadPlace? place;

    internal Json(JsonTree? tree, int value, ReadPlace? place)
    {
        (this.tree, this.value, this.place) = (value < 0 ? null : tree, value, place);
    }

    /// Reads a whole text. What is no JSON leaves as a FormatException.
    public static Json Parse(string text) => Parse(Encoding.UTF8.GetBytes(text));

    static Json Parse(byte[] text)
    {
        var tree = new JsonTree();
        var rest = new JsonScanner(text.AsSpan(tree.Parse(text)));
        rest.RequireEnd();
        return new(tree, 0, null);
    }

    JsonKind Kind => tree == null ? JsonKind.Absent : tree.KindOf(value);

    public bool IsAbsent => tree == null;
    public bool IsAbsentOrNull => Kind is JsonKind.Absent or JsonKind.Null;
    public bool IsObject => Kind == JsonKind.Object;
    public bool IsArray => Kind == JsonKind.List;
    public bool IsText => Kind == JsonKind.Text;
    public bool IsNumber => Kind == JsonKind.Number;
    public bool IsFlag => Kind is JsonKind.True or JsonKind.False;

    /// The member of that name; an absent value when there is none, or when this is no object.
    public Json this[string member]
    {
        [MethodImpl(MethodImplOptions.AggressiveOptimization)]
        get
        {
            if (place != null && !IsObject)
                Expect("an object");
            return new(tree, IsObject ? tree!.Member(value, member) : -1, place?.Member(member));
        }
    }

    /// The elements in order; none for an absent value.
    public ElementList Elements => IsArray || IsAbsentOrNull ? new(this) : throw new FormatException($"a list is expected, found {this}");

    /// The elements, each read as something else. Needs far less code to be compiled at the start than LINQ does.
    public T[] ToArray<T>(Func<Json, T> read)
    {
        var items = new T[IsArray ? Length : 0];
        var index = 0;
        foreach (var element in Elements)
            items[index++] = read(element);
        return items;
    }

    /// The elements of a list, or the values of an object's members.
    public ElementList Children => new(this);

    /// Walked without a new object, because a large document holds thousands of lists.
    public readonly struct ElementList(Json list) : IEnumerable<Json>
    {
        public Enumerator GetEnumerator() => new(list);
        IEnumerator<Json> IEnumerable<Json>.GetEnumerator() => GetEnumerator();
        IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

        public struct Enumerator(Json list) : IEnumerator<Json>
        {
            int element = -1;
            int index = -1;

            public readonly Json Current => new(list.tree, element,
                list.place == null ? null : list.IsArray ? list.place.Element(index) : list.place.Member(list.tree!.NameOf(element)));
            readonly object IEnumerator.Current => Current;

            [MethodImpl(MethodImplOptions.AggressiveOptimization)]
            public bool MoveNext()
            {
                if (!list.IsArray && !list.IsObject)
                    return false;
                element = ++index == 0 ? list.tree!.First(list.value) : list.tree!.Next(element, list.value);
                return element >= 0;
            }

            public void Reset() => element = index = -1;
            public readonly void Dispose() { }
        }
    }

    /// A list or an object that holds nothing.
    public bool IsEmpty => (IsArray || IsObject) && tree!.First(value) < 0;

    /// How many elements or members a list or an object has; 0 for anything else.
    public int Length
    {
        get
        {
            var length = 0;
            if (!IsArray && !IsObject)
                Expect("a list");
            else
                for (var element = tree!.First(value); element >= 0; element = tree.Next(element, value))
                    length++;
            return length;
        }
    }

    /// The members in the order of the document; none for an absent value.
    public IEnumerable<KeyValuePair<string, Json>> Members
    {
        get
        {
            if (IsAbsentOrNull)
                return [];
            return IsObject ? Walk(this) : throw new FormatException($"an object is expected, found {this}");

            static IEnumerable<KeyValuePair<string, Json>> Walk(Json json)
            {
                for (var member = json.tree!.First(json.value); member >= 0; member = json.tree.Next(member, json.value))
                {
                    var name = json.tree.NameOf(member);
                    yield return new(name, new(json.tree, member, json.place?.Member(name)));
                }
            }
        }
    }

    /// A whole number: fractions are cut off, a text is read as a number, all else counts as 0.
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public int AsInt()
    {
        switch (Kind)
        {
            case JsonKind.Number:
                var whole = tree!.IntOf(value);
                if (place != null && !int.TryParse(ToString(), out _))
                    place.Remark($"a whole number is expected, {this} counts as {whole}");
                return whole;
            case JsonKind.Text when double.TryParse(tree!.StringOf(value), NumberStyles.Float, CultureInfo.InvariantCulture, out var number):
                return (int)number;
            default:
                Expect("a number", "0");
                return 0;
        }
    }

    /// A whole number within these bounds. Any other is complained about, and counts as the nearest of them; a missing one as 0, or what is nearest to it.
    public int AsInt(int least, int most)
    {
        // What is too large for any number is told once.
        var number = Kind == JsonKind.Number ? tree!.IntOf(value) : AsInt();
        var nearest = Math.Clamp(number, least, most);
        if (number != nearest && !IsAbsentOrNull)
            Complain($"a number from {least} to {most} is expected, {this} counts as {nearest}");
        else
            AsInt();
        return nearest;
    }

    /// True or false. Every number is true, even 0, and so is every text but "" and "false".
    public bool AsFlag()
    {
        switch (Kind)
        {
            case JsonKind.True:
                return true;
            case JsonKind.Number:
                place?.Remark("true or false is expected, every number counts as true");
                return true;
            case JsonKind.Text:
                var text = tree!.StringOf(value);
                return bool.TryParse(text, out var flag) ? flag : text.Length > 0;
            default:
                return false;
        }
    }

    /// True for a number above 0. This is how most tables write a switch: 1 or 0.
    public bool AsSwitch() => AsInt() > 0;

    /// The text, or none when it is missing.
    public string? AsText() => IsAbsentOrNull ? null : AsNodeText();

    /// The text, empty when it is missing.
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public string AsNodeText()
    {
        switch (Kind)
        {
            case JsonKind.Absent:
                return "";
            case JsonKind.Text:
                return tree!.StringOf(value);
            case JsonKind.Object or JsonKind.List:
                Expect("a text");
                return "";
            default:
                return ToString();
        }
    }

    /// A moment in UTC: a date text, or seconds since 1970. Missing means "never": the last moment there is.
    public DateTime AsDateTime()
    {
        if (IsAbsentOrNull)
            return DateTime.MaxValue;
        if (IsText && DateTime.TryParse(AsNodeText(), CultureInfo.InvariantCulture,
                DateTimeStyles.AssumeUniversal | DateTimeStyles.AdjustToUniversal, out var date))
            return date;
        return DateTime.UnixEpoch.AddSeconds(AsInt());
    }

    /// A copy that stays good after the table it came from has been read.
    public Json Keep() => tree == null ? default : Parse(tree.TextOf(value).ToArray());

    /// The value as JSON text.
    public override string ToString() => tree == null ? "nothing" : Encoding.UTF8.GetString(tree.TextOf(value));

    /// Says that the value makes no sense where it stands: to the log, or with its place to whoever checks the sources.
    internal void Complain(string text, Action<string>? log = null)
    {
        if (place != null)
            place.Remark(text);
        else
            (log ?? Log.Warning)(text);
    }

    /// Documents may hold it, but nothing in the game asks for it: who writes it into the sources hears so.
    internal Json Idle()
    {
        place?.Remark("nothing in the game uses this");
        return this;
    }

    /// What a reader ignores of this value, or reads in another way than it is written.
    internal IEnumerable<(string Field, string Reason)> MistakesFor(Action<Json> read)
    {
        var heard = new ReadPlace(null, "");
        read(new(tree, value, heard));
        return heard.Mistakes(new(tree, value, null));
    }

    /// Only whoever checks the sources hears that something else is read than what is written.
    internal void Expect(string what, string insteadOf = "nothing")
    {
        if (!IsAbsentOrNull)
            place?.Remark($"{what} is expected, {this} counts as {insteadOf}");
    }

    internal void RequireObject()
    {
        if (!IsObject)
            throw new FormatException($"an object is expected, found {this}");
    }
}
