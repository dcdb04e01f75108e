using System.Globalization;
using System.Xml;

namespace Cloudlift.Game.Match3.Levels;

/// A reading position in the text of a level document. It knows its line, and notes what nobody asked for.
sealed class LevelText : IDisposable
{
    // Levels may come from anywhere, and a document type could make the parser fetch files or eat all memory.
    static readonly XmlReaderSettings Settings = new()
    {
        DtdProcessing = DtdProcessing.Prohibit,
        XmlResolver = null,
        IgnoreComments = true,
        IgnoreProcessingInstructions = true,
        IgnoreWhitespace = true,
    };

    readonly XmlReader xml;
    readonly IXmlLineInfo position;
    readonly string source;

    readonly List<LevelNote>? wrong;

    /// With a list for them, wrong values are noted and left out instead of ending it all.
    public LevelText(string text, string source, List<LevelNote>? wrong)
    {
        xml = XmlReader.Create(new StringReader(text), Settings);
        position = (IXmlLineInfo)xml;
        (this.source, this.wrong) = (source, wrong);
    }

    public List<LevelNote> Ignored { get; } = [];

    public int Line => position.LineNumber;

    /// The name of the element or attribute here.
    public string Name => xml.LocalName;

    /// Goes to the root element, which must have this name.
    public void Open(string root)
    {
        if (xml.MoveToContent() != XmlNodeType.Element || Name != root)
            throw new LevelException(source, Line, $"the document starts with \"{Name}\" instead of \"{root}\"");
    }

    /// Reads on to the end, so that a document with rubbish behind its root is refused.
    public void Close()
    {
        while (xml.Read()) { }
    }

    public bool NextAttribute()
    {
        while (xml.MoveToNextAttribute())
            if (xml.Prefix != "xmlns" && Name != "xmlns" && xml.Prefix != "xsi")
                return true;
        xml.MoveToElement();
        return false;
    }

    /// The value of the attribute here.
    public TValue Attribute<TValue>(XmlValue<TValue> value, TValue usual) => Parse(value, xml.Value, Line, usual);

    /// The text inside the element here; stands behind it afterwards.
    public TValue Text<TValue>(XmlValue<TValue> value, TValue usual)
    {
        var line = Line;
        return Parse(value, xml.ReadElementContentAsString(), line, usual);
    }

    /// Walks the elements inside the one here, and stands behind it afterwards.
    /// `read` reads an element to its end, or answers false for one that means nothing.
    public void Children(Func<string, bool> read)
    {
        if (xml.IsEmptyElement)
        {
            xml.Read();
            return;
        }
        xml.Read();
        while (xml.MoveToContent() != XmlNodeType.EndElement)
            if (xml.NodeType == XmlNodeType.Element)
            {
                if (read(Name))
                    continue;
                Ignore();
                xml.Skip();
            }
            else if (!xml.Read())
                return;
        xml.ReadEndElement();
    }

    /// The same for a list, whose elements all have one name.
    public void Children(string item, Action read)
    {
        while (NextAttribute())
            Ignore();
        Children(name =>
        {
            if (name != item)
                return false;
            read();
            return true;
        });
    }

    public void Ignore() => Ignored.Add(new LevelNote(Line, xml.NodeType == XmlNodeType.Attribute
        ? $"the attribute \"{Name}\" means nothing here"
        : $"the element \"{Name}\" means nothing here"));

    public void Dispose() => xml.Dispose();

    TValue Parse<TValue>(XmlValue<TValue> value, string text, int line, TValue usual)
    {
        if (value.TryParse(text.AsSpan().Trim(), out var result))
            return result;
        if (wrong is null)
            throw new LevelException(source, line, value.Complaint(text));
        wrong.Add(new(line, value.Complaint(text)));
        return usual;
    }
}

/// A form in which single values are written.
sealed record XmlValue<TValue>(XmlValue<TValue>.Parser TryParse, Func<string, string> Complaint)
{
    public delegate bool Parser(ReadOnlySpan<char> text, out TValue value);
}

static class XmlValues
{
    public static readonly XmlValue<int> Whole = new(
        (ReadOnlySpan<char> text, out int value) => int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out value),
        text => $"\"{text}\" is no whole number");

    public static readonly XmlValue<float> Decimal = new(
        (ReadOnlySpan<char> text, out float value) =>
            float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out value) && float.IsFinite(value),
        text => $"\"{text}\" is no number");

    public static readonly XmlValue<bool> Flag = new(
        (ReadOnlySpan<char> text, out bool value) => (value = text is "true" or "1") || text is "false" or "0",
        text => $"\"{text}\" is neither true nor false");

    static readonly Dictionary<string, VisualTags>.AlternateLookup<ReadOnlySpan<char>> Kinds =
        Enum.GetValues<VisualTags>().ToDictionary(kind => kind.ToString()).GetAlternateLookup<ReadOnlySpan<char>>();

    public static readonly XmlValue<VisualTags> Kind = new(
        (ReadOnlySpan<char> text, out VisualTags value) => Kinds.TryGetValue(text, out value),
        text => $"no item kind \"{text}\"");
}
