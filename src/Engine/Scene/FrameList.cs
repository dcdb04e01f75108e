namespace Cloudlift.Engine.Scene;

/// Components called every frame, in their order. Joining and leaving is safe while the list is walked:
/// who joins meanwhile has its first call in the next frame.
sealed class FrameList<T> where T : class
{
    readonly List<T?> items = [];
    readonly List<T> joining = [];
    bool walking, hasGaps;

    public void Join(T item)
    {
        if (walking)
            joining.Add(item);
        else
            Insert(item);
    }

    public void Leave(T item)
    {
        if (joining.Remove(item))
            return;
        var at = items.IndexOf(item);
        if (at < 0)
            return;
        if (walking)
        {
            items[at] = null;
            hasGaps = true;
        }
        else
            items.RemoveAt(at);
    }

    public void Call(Action<T> callback)
    {
        walking = true;
        for (var i = 0; i < items.Count; i++)
            if (items[i] is { } item)
                Call(item, callback);
        walking = false;
        if (hasGaps)
        {
            items.RemoveAll(static i => i is null);
            hasGaps = false;
        }
        foreach (var item in joining)
            Insert(item);
        joining.Clear();
    }

    /// One alone. What fails is logged, and the frame goes on.
    public static void Call(T item, Action<T> callback)
    {
        try { callback(item); }
        catch (Exception failure) { Diagnostics.Log.Exception($"{item}.{typeof(T).Name[1..]}", failure); }
    }

    void Insert(T item)
    {
        var order = OrderOf(item);
        var at = items.Count;
        while (at > 0 && items[at - 1] is { } before && OrderOf(before) > order)
            at--;
        items.Insert(at, item);
    }

    static int OrderOf(T item) => item is Component component ? component.Order : 0;
}
