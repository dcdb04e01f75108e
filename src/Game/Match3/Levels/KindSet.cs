/*
 * Holds kinds in one ulong; numbers 0 to 63 stay distinct, as shifts wrap at 64.
 */
namespace Cloudlift.Game.Match3.Levels;

/// A few kinds as bits.
public struct KindSet
{
    ulong bits;

    public void Add(VisualTags kind)
    {
        if (kind != VisualTags.None)
            bits |= 1UL << (int)kind;
    }

    public readonly bool Contains(VisualTags kind) => (bits & (1UL << (int)kind)) != 0;
}
