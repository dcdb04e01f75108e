using System.Numerics;
using Cloudlift.Engine.Drawing;

namespace Cloudlift.Game.Match3;

/// The bush with a flower for each layer.
sealed class BushViewStrategy : ViewStrategy, IBushView
{
    public const string Flower = "board/bush_flower";

    /// Around the middle, in the order in which flowers are picked last.
    static readonly Vector2[] Pivots =
    [
        new(0.02f, 0.08f), new(-0.5f, 0.32f), new(0.48f, 0.36f), new(0.4f, -0.4f), new(-0.42f, -0.36f),
        new(0, 0.62f), new(0, -0.62f), new(0.68f, 0), new(-0.7f, 0),
    ];

    readonly List<ViewPart> flowers = [];

    public static int MostFlowers => Pivots.Length;

    public override void Init(M3ViewController view)
    {
        base.Init(view);
        while (flowers.Count < Math.Min(view.VisualLayer + 1, Pivots.Length))
            flowers.Add(ViewPart.AddTo(view, Pivots[flowers.Count], view.Look.Order + 3));
        for (var i = 0; i < flowers.Count; i++)
        {
            flowers[i].Sprite = view.Picture(Flower);
            flowers[i].ShowAtOnce(i <= view.VisualLayer);
        }
    }

    /// Flowers are picked one by one.
    public override void SetLayerIcon(int layer) { }

    public override void SetPaint(float opacity, Color fill, float grey)
    {
        foreach (var flower in flowers)
            flower.SetPaint(opacity, fill, grey);
    }

    public Vector3 PickFlower(int index)
    {
        // A bush that holds more than can be seen gives them from its middle.
        if (index >= flowers.Count)
            return View.RootItem.WorldPosition;
        flowers[index].ShowAtOnce(false);
        return flowers[index].Object.WorldPosition;
    }
}
