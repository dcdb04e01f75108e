namespace Cloudlift.Game.Library;

/// Where a value stands in a document, and what was asked of it. Kept only while the sources of a document
/// are checked: a member that no reader asks for is a slip of the pen that the game would silently ignore.
sealed class ReadPlace(ReadPlace? parent, string step)
{
    Dictionary<string, ReadPlace>? members;
    List<ReadPlace>? elements;
    List<string>? remarks;

    public ReadPlace Member(string name)
    {
        members ??= [];
        if (!members.TryGetValue(name, out var member))
            members[name] = member = new(this, name);
        return member;
    }

    public ReadPlace Element(int index)
    {
        elements ??= [];
        while (elements.Count <= index)
            elements.Add(new(this, $"[{elements.Count}]"));
        return elements[index];
    }

    /// Says that the value is read in another way than it is written.
    public void Remark(string text)
    {
        remarks ??= [];
        if (!remarks.Contains(text))
            remarks.Add(text);
    }

    /// Every remark, and every member of the value that was never asked for. Names that begin with "_" are notes.
    public IEnumerable<(string Field, string Reason)> Mistakes(Json value)
    {
        foreach (var remark in remarks ?? [])
            yield return (Path, remark);

        if (value.IsObject && members != null)
            foreach (var (name, member) in value.Members)
            {
                if (members.TryGetValue(name, out var asked))
                    foreach (var mistake in asked.Mistakes(member))
                        yield return mistake;
                else if (!name.StartsWith('_'))
                    yield return (Path.Length > 0 ? Path + "." + name : name, "the game knows no such field here" + Nearest(name));
            }

        if (value.IsArray && elements != null)
            foreach (var (element, asked) in value.Elements.Zip(elements))
                foreach (var mistake in asked.Mistakes(element))
                    yield return mistake;
    }

    string Path => parent == null ? step : parent.Path.Length == 0 || step.StartsWith('[') ? parent.Path + step : parent.Path + "." + step;

    string Nearest(string name)
    {
        var best = members!.Keys.MinBy(known => Distance(known, name));
        return best != null && Distance(best, name) <= 1 + name.Length / 4 ? $", did you mean \"{best}\"?" : $", only {string.Join(", ", members.Keys)}";
    }

    /// How many letters must be changed, added or left out to turn one word into the other.
    static int Distance(string a, string b)
    {
        var row = Enumerable.Range(0, b.Length + 1).ToArray();
        for (var i = 1; i <= a.Length; i++)
        {
            var corner = row[0];
            row[0] = i;
            for (var j = 1; j <= b.Length; j++)
                (corner, row[j]) = (row[j], Math.Min(Math.Min(row[j], row[j - 1]) + 1,
                    corner + (char.ToLowerInvariant(a[i - 1]) == char.ToLowerInvariant(b[j - 1]) ? 0 : 1)));
        }
        return row[^1];
    }
}
