using System.Numerics;

namespace Cloudlift.Game.Match3;

/// A picture in the ground. Its variant says how large it is; it lies to the right of its own cell and above it.
sealed class FrescoViewStrategy : ViewStrategy
{
    static readonly (int Width, int Height)[] SizesInCells = [(1, 2), (2, 1), (2, 4), (4, 2), (3, 6), (6, 3), (4, 8), (8, 4)];

    static readonly string[] Variants = [.. Enumerable.Range(0, SizesInCells.Length).Select(i => $"board/fresco_{i}")];

    int variant;

    public static (int Width, int Height) SizeOf(int variant) => SizesInCells[Math.Clamp(variant, 0, SizesInCells.Length - 1)];

    public override Vector2 Centre => new Vector2(SizeOf(variant).Width - 1, SizeOf(variant).Height - 1) / 2;

    public override void Init(M3ViewController view)
    {
        base.Init(view);
        variant = Math.Clamp(view.VisualLayerRaw, 0, Variants.Length - 1);
        view.SetMainIcon(Variants[variant]);
    }

    public override void SetLayerIcon(int layer) { }
}
