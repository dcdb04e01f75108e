namespace Cloudlift.Game.Library;

/// Records of one design table by their id, in the order of the document. The table object is made once and
/// filled anew by every load, so anybody may hold it before anything has been read.
public abstract class DesignTable<TRecord> where TRecord : class
{
    readonly OrderedDictionary<int, TRecord> records = [];

    /// The record, or none.
    public TRecord? this[int id] => records.GetValueOrDefault(id);

    public bool Contains(int id) => records.ContainsKey(id);

    public int Count => records.Count;

    public OrderedDictionary<int, TRecord>.ValueCollection EachItem => records.Values;

    public OrderedDictionary<int, TRecord>.KeyCollection Ids => records.Keys;

    protected void Clear() => records.Clear();

    /// For tables in which an id may stand only once.
    protected void Add(int id, TRecord record)
    {
        if (!records.TryAdd(id, record))
            throw new FormatException($"the id {id} stands in the table twice");
    }

    /// For tables in which a later record replaces an earlier one, at its place.
    protected void Set(int id, TRecord record) => records[id] = record;
}
