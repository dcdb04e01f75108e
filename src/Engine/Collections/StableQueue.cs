namespace Cloudlift.Engine.Collections;

/// The lowest priority leaves first; of equal ones, who came first.
public sealed class StableQueue<T>
{
    readonly PriorityQueue<T, (float Priority, long Number)> waiting = new();
    long came;

    public int Count => waiting.Count;

    public void Enqueue(T item, float priority) => waiting.Enqueue(item, (priority, came++));

    public void Clear() => waiting.Clear();

    public bool TryDequeue([System.Diagnostics.CodeAnalysis.MaybeNullWhen(false)] out T item) => waiting.TryDequeue(out item, out _);
}
