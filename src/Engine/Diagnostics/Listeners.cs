namespace Cloudlift.Engine.Diagnostics;

/// Raises an event whose listeners must not harm whoever raises it: what one of them throws is logged with its owner, and
/// the others still hear of it.
public static class Listeners
{
    public static void Tell(this Action? listeners)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
            try { listener(); }
            catch (Exception failure) { Note(listener, failure); }
    }

    public static void Tell<T>(this Action<T>? listeners, T news)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
            try { listener(news); }
            catch (Exception failure) { Note(listener, failure); }
    }

    public static void Tell<T1, T2>(this Action<T1, T2>? listeners, T1 first, T2 second)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
            try { listener(first, second); }
            catch (Exception failure) { Note(listener, failure); }
    }

    static void Note(Delegate listener, Exception failure) =>
        Log.Exception($"{listener.Method.DeclaringType?.FullName}.{listener.Method.Name}", failure);
}
