using System.Runtime.CompilerServices;

namespace Cloudlift.Engine.Entities;

/// The values of one component type, by entity slot. Pages never move,
/// so a reference into a pool stays good while other entities get the same component.
abstract class Pool
{
    public const int PageBits = 7;
    public const int PageSize = 1 << PageBits;

    public abstract void SetDefault(int slot);
    public abstract void Clear(int slot);
    public abstract void Copy(int from, int to);
    public abstract object? Boxed(int slot);
}

sealed class Pool<T> : Pool
{
    T[]?[] pages = new T[8][];

    public ref T this[int slot]
    {
        [MethodImpl(MethodImplOptions.AggressiveInlining)]
        get => ref pages[slot >> PageBits]![slot & (PageSize - 1)];
    }

    public void Set(int slot, T value)
    {
        var page = slot >> PageBits;
        if (page >= pages.Length)
            Array.Resize(ref pages, Math.Max(page + 1, pages.Length * 2));
        (pages[page] ??= new T[PageSize])[slot & (PageSize - 1)] = value;
    }

    public override void SetDefault(int slot) => Set(slot, default!);

    public override void Clear(int slot)
    {
        if (RuntimeHelpers.IsReferenceOrContainsReferences<T>())
            this[slot] = default!;
    }

    public override void Copy(int from, int to) => Set(to, this[from]);

    public override object? Boxed(int slot) => this[slot];
}
