using System.Numerics;
using Cloudlift.Engine.Drawing;

namespace Cloudlift.Game.Match3;

/// The potter's wheel: each hit shapes the vase on top a little more, and a stone lies before it for each vase that is still to come.
sealed class WheelViewStrategy : ViewStrategy, IWheelView
{
    static readonly string[] VaseVariants = ["board/wheel_vase_3", "board/wheel_vase_2", "board/wheel_vase_1", "board/wheel_vase_0"];
    static readonly Vector2[] StonePlaces = [new(0, -0.74f), new(-0.46f, -0.68f), new(0.46f, -0.68f)];

    readonly ViewPart[] stones = new ViewPart[StonePlaces.Length];
    ViewPart? vase;

    public override void Init(M3ViewController view)
    {
        base.Init(view);
        vase ??= ViewPart.AddTo(view, new(0, 0.3f), view.Look.Order + 3, 1.15f);
        for (var i = 0; i < stones.Length; i++)
        {
            stones[i] ??= ViewPart.AddTo(view, StonePlaces[i], view.Look.Order + 4, 0.7f);
            stones[i].Sprite = view.Picture("board/wheel_stone");
        }
        vase.ShowAtOnce(true);
        ChangeVaseLayer(VaseVariants.Length - 1);
    }

    /// As many stones as layers: the vases behind the one on top.
    public override void SetLayerIcon(int layer)
    {
        for (var i = 0; i < stones.Length; i++)
            stones[i].ShowAtOnce(i < layer);
    }

    public override void SetPaint(float opacity, Color fill, float grey)
    {
        vase!.SetPaint(opacity, fill, grey);
        foreach (var stone in stones)
            stone.SetPaint(opacity, fill, grey);
    }

    public void ChangeVaseLayer(int layer)
    {
        if (layer < 0 || layer >= VaseVariants.Length)
            return;
        vase!.Sprite = View.Picture(VaseVariants[layer]);
        vase.IsShown = true;
        if (layer < VaseVariants.Length - 1)
            View.OnShake();
    }

    public void ChangeHealth(int vasesLeft)
    {
        for (var i = 0; i < stones.Length; i++)
            stones[i].IsShown = i < vasesLeft - 1;
    }

    public void SpawnVase() => vase!.ShowAtOnce(false);

    public void CollectWheel() => View.OnCollect();
}
