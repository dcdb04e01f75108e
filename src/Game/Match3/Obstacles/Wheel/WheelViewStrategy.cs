using System.Numerics;
using Cloudlift.Engine.Drawing;

namespace Cloudlift.Game.Match3;

/// The potter's wheel: each hit shapes the vase on top a little more, and a stone lies before it for each vase that is still to come.
sealed class WheelViewStrategy : ViewStrategy
{
    public const int Stones = 3;

    /// From a lump of clay on.
    static readonly string[] Shapes = ["board/wheel_vase_0", "board/wheel_vase_1", "board/wheel_vase_2"];
    static readonly Vector2[] StonePlaces = [new(0, -0.74f), new(-0.46f, -0.68f), new(0.46f, -0.68f)];

    readonly ViewPart[] stones = new ViewPart[Stones];
    ViewPart? vase;

    public override void Init(M3ViewController view)
    {
        base.Init(view);
        vase ??= ViewPart.AddTo(view, new(0, 0.3f), view.Look.Order + 3, 1.15f);
        for (var i = 0; i < stones.Length; i++)
        {
            stones[i] ??= ViewPart.AddTo(view, StonePlaces[i], view.Look.Order + 4, 0.7f);
            stones[i].Sprite = view.Picture("board/wheel_stone");
            stones[i].ShowAtOnce(i < view.VisualLayer / WheelSheet.LayersOfAVase);
        }
    }

    public override void SetLayerIcon(int layer)
    {
        vase!.ShowAtOnce(layer >= 0);
        vase.Sprite = View.Picture(Shapes[^(1 + Math.Max(0, layer) % WheelSheet.LayersOfAVase)]);
        for (var i = 0; i < stones.Length; i++)
            stones[i].IsShown = i < layer / WheelSheet.LayersOfAVase;
    }

    public override void SetPaint(float opacity, Color fill, float grey)
    {
        vase!.SetPaint(opacity, fill, grey);
        foreach (var stone in stones)
            stone.SetPaint(opacity, fill, grey);
    }
}
