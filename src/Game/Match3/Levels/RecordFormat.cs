/*
 * Describes a record type as a list of nodes, each holding one delegate that reads a part of the
 * record and one that copies it. The chained calls Value, Record, List and Kinds fill the table,
 * which has to be complete before Read or Copy is used. Both of these make a new record and run it
 * through the nodes, and inner formats are called from the nodes in turn. Apart from Line, a field
 * without a node is neither read nor copied and keeps what the constructor gave it.
 */
namespace Cloudlift.Game.Match3.Levels;

/// How one kind of record is written in XML: its attributes and the elements inside it, by name.
/// The same table reads a record and copies it.
sealed class RecordFormat<TRecord> where TRecord : LevelRecord, new()
{
    /// <summary>
    /// Returns a reference, so that one lambda serves both to get the field and to assign it.
    /// </summary>
    public delegate ref TValue Field<TValue>(TRecord record);

    readonly List<Node> attributes = [];
    readonly List<Node> elements = [];

    public RecordFormat<TRecord> Value(string name, Field<int> field) => Attribute(name, field, XmlValues.Whole);
    public RecordFormat<TRecord> Value(string name, Field<float> field) => Attribute(name, field, XmlValues.Decimal);
    public RecordFormat<TRecord> Value(string name, Field<bool> field) => Attribute(name, field, XmlValues.Flag);
    public RecordFormat<TRecord> Value(string name, Field<VisualTags> field) => Attribute(name, field, XmlValues.Kind);

    public RecordFormat<TRecord> Record<TInner>(string name, Func<TRecord, TInner> inner, RecordFormat<TInner> format)
        where TInner : LevelRecord, new()
    {
        // The inner record is filled in place and never assigned, so the constructor of TRecord
        // must already have created it.
        elements.Add(new Node(name,
            (xml, record) => format.ReadInto(xml, inner(record)),
            (from, to) => format.CopyInto(inner(from), inner(to))));
        return this;
    }

    /// An element that holds one element for each item, named after the item's record.
    public RecordFormat<TRecord> List<TItem>(string name, Func<TRecord, List<TItem>> list, RecordFormat<TItem> format)
        where TItem : LevelRecord, new()
    {
        // The class name of TItem is the element name in the XML, so renaming the class changes
        // which levels can be read. Items are copied one by one through their format, so the two
        // lists share no records.
        elements.Add(new Node(name,
            (xml, record) => xml.Children(typeof(TItem).Name, () => list(record).Add(format.Read(xml))),
            (from, to) => list(to).AddRange(list(from).Select(format.Copy))));
        return this;
    }

    /// An element that holds kind names, each in an element of its own.
    public RecordFormat<TRecord> Kinds(string name, Func<TRecord, List<VisualTags>> list)
    {
        elements.Add(new Node(name,
            (xml, record) => xml.Children(nameof(VisualTags), () => list(record).Add(xml.Text(XmlValues.Kind, default))),
            (from, to) => list(to).AddRange(list(from))));
        return this;
    }

    public TRecord Read(LevelText xml)
    {
        var record = new TRecord();
        ReadInto(xml, record);
        return record;
    }

    public TRecord Copy(TRecord record)
    {
        var copy = new TRecord();
        CopyInto(record, copy);
        return copy;
    }

    void ReadInto(LevelText xml, TRecord record)
    {
        record.Line = xml.Line;
        // Attributes belong to the opening tag and are read before moving on to the children.
        while (xml.NextAttribute())
            if (Find(attributes, xml.Name) is { } attribute)
                attribute.Read(xml, record);
            else
                xml.Ignore();
        xml.Children(name =>
        {
            var element = Find(elements, name);
            element?.Read(xml, record);
            return element != null;
        });
    }

    /// <summary>
    /// Lists are appended to, not replaced, so the target should be a fresh record, as Copy makes
    /// it.
    /// </summary>
    void CopyInto(TRecord from, TRecord to)
    {
        to.Line = from.Line;
        foreach (var node in attributes)
            node.Copy(from, to);
        foreach (var node in elements)
            node.Copy(from, to);
    }

    RecordFormat<TRecord> Attribute<TValue>(string name, Field<TValue> field, XmlValue<TValue> value)
    {
        // Hands over the value the field already has, which in a new record is the constructor's.
        attributes.Add(new Node(name,
            (xml, record) => field(record) = xml.Attribute(value, field(record)),
            (from, to) => field(to) = field(from)));
        return this;
    }

    /// <summary>
    /// Compares names exactly, case included. If two nodes share a name, only the first one reads,
    /// though CopyInto runs both.
    /// </summary>
    static Node? Find(List<Node> nodes, string name)
    {
        foreach (var node in nodes)
            if (node.Name == name)
                return node;
        return null;
    }

    sealed record Node(string Name, Action<LevelText, TRecord> Read, Action<TRecord, TRecord> Copy);
}
