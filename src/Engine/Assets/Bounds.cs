namespace Cloudlift.Engine.Assets;

/// For members of the files that designers write: public float Zoom { get; init => field = value.Within(0.5f, 20); }
public static class Bounds
{
    /// A number that makes no sense there is a mistake of its file, like a word that nobody knows.
    public static T Within<T>(this T value, T least, T most) where T : struct, IComparable<T> =>
        value.CompareTo(least) >= 0 && value.CompareTo(most) <= 0 ? value : throw new FormatException(FormattableString.Invariant($"Here belongs a number from {least} to {most}"));
}
