using Cloudlift.Engine.Scene;

namespace Cloudlift.Engine.Drawing;

/// Keeps the drawables of a stage in drawing order. Sorting begins with the order of the last time,
/// so a frame in which little moved costs little more than a look at each.
sealed class DrawOrder
{
    struct Entry
    {
        /// Layer, order and depth in one number: of its group, if it has one.
        public ulong Place;

        /// Which group, and the place inside it.
        public long Group;
        public ulong Inner;

        /// Texture and material.
        public ulong Batch;

        public Drawable Drawable;

        public readonly bool IsAfter(in Entry other) =>
            Place != other.Place ? Place > other.Place
            : Group != other.Group ? Group > other.Group
            : Inner != other.Inner ? Inner > other.Inner
            : Batch != other.Batch ? Batch > other.Batch
            : Drawable.Id > other.Drawable.Id;
    }

    Entry[] entries = new Entry[256], spare = new Entry[256];
    Drawable[] sorted = new Drawable[256];
    int count;

    public void Add(Drawable drawable)
    {
        drawable.IsWanted = true;
        if (drawable.IsListed)
            return;
        drawable.IsListed = true;
        if (count == entries.Length)
            Array.Resize(ref entries, count * 2);
        entries[count++].Drawable = drawable;
    }

    public void Remove(Drawable drawable) => drawable.IsWanted = false;

    /// As <see cref="Sort"/> last left them.
    public ReadOnlySpan<Drawable> Sorted => sorted.AsSpan(0, count);

    public void Sort()
    {
        var kept = 0;
        for (var i = 0; i < count; i++)
        {
            var drawable = entries[i].Drawable;
            if (!drawable.IsWanted)
            {
                drawable.IsListed = false;
                continue;
            }
            ref var entry = ref entries[kept];
            entry.Drawable = drawable;
            entry.Place = PlaceOf(drawable.ShownAt, drawable);
            if (drawable.Group is { IsOn: true } group)
                (entry.Inner, entry.Group, entry.Place) = (entry.Place, group.Id, PlaceOf((group.SortingLayer, group.SortingOrder), group));
            else
                (entry.Inner, entry.Group) = (0, 0);
            entry.Batch = (ulong)(drawable.MainTexture?.Number ?? 0) << 32 | (uint)(drawable.Material?.Number ?? 0);
            kept++;
        }
        if (kept < count)
        {
            // What is gone must not be held here.
            Array.Clear(entries, kept, count - kept);
            Array.Clear(spare);
            Array.Clear(sorted);
            count = kept;
        }
        MergeRuns();

        if (sorted.Length < entries.Length)
            sorted = new Drawable[entries.Length];
        for (var i = 0; i < count; i++)
            sorted[i] = entries[i].Drawable;
    }

    static ulong PlaceOf((SortingLayer Layer, int Order) at, Component component)
    {
        var layer = (ulong)(ushort)(at.Layer.Place - short.MinValue);
        var order = (ulong)(ushort)(Math.Clamp(at.Order, short.MinValue, short.MaxValue) - short.MinValue);
        // The bits of a float sort like a whole number once negative ones are turned over; further back comes first.
        var depth = BitConverter.SingleToInt32Bits(component.Object.WorldPosition.Z + 0f);
        var rising = (uint)(depth < 0 ? ~depth : depth | int.MinValue);
        return layer << 48 | order << 32 | ~rising;
    }

    /// Merges runs that are already in order: one look at each entry when nothing changed places.
    void MergeRuns()
    {
        while (true)
        {
            int from = 0, runs = 0;
            while (from < count)
            {
                var middle = EndOfRun(from);
                runs++;
                if (middle == count)
                {
                    if (runs > 1)
                        Array.Copy(entries, from, Spare(), from, count - from);
                    break;
                }
                var to = EndOfRun(middle);
                Merge(from, middle, to, Spare());
                from = to;
            }
            if (runs <= 1 && EndOfRun(0) == count)
                return;
            (entries, spare) = (spare, entries);
        }
    }

    Entry[] Spare()
    {
        if (spare.Length < entries.Length)
            spare = new Entry[entries.Length];
        return spare;
    }

    int EndOfRun(int from)
    {
        var at = from + 1;
        while (at < count && !entries[at - 1].IsAfter(entries[at]))
            at++;
        return Math.Min(at, count);
    }

    void Merge(int from, int middle, int to, Entry[] into)
    {
        int left = from, right = middle;
        for (var i = from; i < to; i++)
            into[i] = left < middle && (right >= to || !entries[left].IsAfter(entries[right])) ? entries[left++] : entries[right++];
    }
}
