using System.Numerics;
using Cloudlift.Engine.Drawing;

namespace Cloudlift.Game.Match3;

/// The bush with a flower for each layer.
sealed class BushViewStrategy : ViewStrategy, IBushView
{
    /// Around the middle, in the order in which flowers are picked last.
    static readonly Vector2[] Pivots =
    [
        new(0.02f, 0.08f), new(-0.5f, 0.32f), new(0.48f, 0.36f), new(0.4f, -0.4f), new(-0.42f, -0.36f), new(0, 0.62f), new(0, -0.62f), new(0.68f, 0), new(-0.7f, 0),
    ];

    readonly List<ViewPart> flowers = [];

    public int CountFlowers { get; private set; }

    public override void Init(M3ViewController view)
    {
        base.Init(view);
        CountFlowers = view.VisualLayer + 1;
        while (flowers.Count < Math.Min(CountFlowers, Pivots.Length))
        {
            var flower = ViewPart.AddTo(view, Pivots[flowers.Count], view.Look.Order + 3);
            flower.Sprite = view.Picture("board/bush_flower");
            flowers.Add(flower);
        }
        for (var i = 0; i < flowers.Count; i++)
            flowers[i].ShowAtOnce(i < CountFlowers);
    }

    public override void SetLayerIcon(int layer) => CountFlowers = layer + 1;

    public override void SetPaint(float opacity, Color fill, float grey)
    {
        foreach (var flower in flowers)
            flower.SetPaint(opacity, fill, grey);
    }

    public bool TryGetFlowerPosition(int index, out Vector3 position)
    {
        var known = index >= 0 && index < flowers.Count;
        position = known ? flowers[index].Object.WorldPosition : default;
        return known;
    }

    public void AddFlower(int index) => Show(index, true);
    public void RemoveFlower(int index) => Show(index, false);

    void Show(int index, bool shown)
    {
        if (index >= 0 && index < flowers.Count)
            flowers[index].IsShown = shown;
    }
}
