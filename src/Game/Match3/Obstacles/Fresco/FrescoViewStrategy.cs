using System.Numerics;
using Cloudlift.Engine.Drawing;

namespace Cloudlift.Game.Match3;

/// A picture in the ground. Its variant says how large it is; it lies to the right of its own cell and above it.
sealed class FrescoViewStrategy : ViewStrategy
{
    static readonly Vector2[] SizesInCells = [new(1, 2), new(2, 1), new(2, 4), new(4, 2), new(3, 6), new(6, 3), new(4, 8), new(8, 4)];

    static readonly string[] Variants = [.. Enumerable.Range(0, SizesInCells.Length).Select(i => $"board/fresco_{i}")];

    int variant;

    public override Vector2 Centre => (SizesInCells[variant] - Vector2.One) / 2;

    public override void Init(M3ViewController view)
    {
        base.Init(view);
        variant = Math.Clamp(view.VisualLayerRaw, 0, Variants.Length - 1);
        view.SetMainIcon(Variants[variant]);
    }

    public override void SetLayerIcon(int layer) { }
}
