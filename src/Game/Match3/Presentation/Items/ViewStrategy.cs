using System.Numerics;
using Cloudlift.Engine.Drawing;

namespace Cloudlift.Game.Match3;

/// What a view needs beyond pictures for its layers: the parts of kinds that cover several cells. It alone decides on their layers.
public abstract class ViewStrategy : IViewStrategy
{
    protected M3ViewController View { get; private set; } = null!;

    /// From the item's own place to the middle of the picture, in cells.
    public virtual Vector2 Centre => View.Look.Centre;

    /// At each binding.
    public virtual void Init(M3ViewController view) => View = view;

    public abstract void SetLayerIcon(int layer);

    /// Parts of its own follow the view's opacity, flash and grey.
    public virtual void SetPaint(float opacity, Color fill, float grey) { }
}
