namespace Cloudlift.Engine.Collections;

/// Arrays as values: none of these changes the array it is given, and a missing one counts as empty.
/// Where nothing would change, the same array comes back.
public static class ImmutableExtensions
{
    public static bool IsEmpty<T>(this T[]? array) => array is null or [];

    public static T[] Resize<T>(this T[]? array, int size)
    {
        if (array is { Length: > 0 } && array.Length == size)
            return array;
        if (size < 1)
            return [];
        var resized = new T[size];
        array.AsSpan(0, Math.Min(size, array?.Length ?? 0)).CopyTo(resized);
        return resized;
    }

    public static T[] Add<T>(this T[]? array, T element) => [.. array ?? [], element];

    public static T[] Add<T>(this T[]? left, T[]? right)
    {
        if (right.IsEmpty())
            return left ?? [];
        return left.IsEmpty() ? right! : [.. left!, .. right!];
    }

    public static T[] RemoveAt<T>(this T[]? array, int index)
    {
        if (array is null)
            return [];
        return index < 0 || index >= array.Length ? array : [.. array[..index], .. array[(index + 1)..]];
    }
}
