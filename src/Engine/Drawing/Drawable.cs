using Cloudlift.Engine.Scene;

namespace Cloudlift.Engine.Drawing;

/// Anything that can be seen. Sorted by layer, then order, then depth (greater z lies further back);
/// what is equal in all three is grouped by texture, so give overlapping parts different orders or depths.
public abstract class Drawable : Component
{
    Look look = Look.Plain;
    Color tint = Color.White, fill, dimming;

    public SortingLayer SortingLayer { get; set; } = SortingLayer.Default;
    public int SortingOrder { get; set; }

    /// The cameras that show it.
    public LayerMask SeenBy { get; set; } = LayerMask.Default;

    /// None is the plain picture. Shared: copy it before changing values for one drawable.
    public Material? Material { get; set; }

    /// Shader values of this one drawable, over those of its material. Costs it its place in the batch.
    public ShaderParameters? Own { get; set; }

    /// Right before it is drawn, once for each camera.
    public event Action<Drawable>? BeforeDraw;

    // ---- How it looks: values that never break a batch

    public Color Tint { get => tint; set { tint = value; look.Tint = value.Packed; } }

    /// From 0 to 2; above 1 half transparent parts become denser.
    public float Opacity { get => look.Opacity; set => look.Opacity = value; }

    /// From 0 to 1: loses its colours.
    public float Grey { get => look.Grey; set => look.Grey = value; }

    /// Its colours are mixed with this one, as far as the alpha says.
    public Color Fill { get => fill; set { fill = value; look.Fill = value.Packed; } }

    /// Mixed in last: shadow or night over the thing.
    public Color Dimming { get => dimming; set { dimming = value; look.Dimming = value.Packed; } }

    /// From 0 to 1: adds light instead of covering.
    public float Glow { get => look.Glow; set => look.Glow = value; }

    public ref readonly Look Look => ref look;

    // ---- For those who make drawables

    /// The texture it mostly uses: neighbours with the same one are drawn together.
    protected internal virtual Texture? MainTexture => null;

    /// Drawn after all cameras, over the whole window, in pixels: as what it hangs below.
    protected internal virtual bool IsOverScreen => isBelowScreen;

    protected internal abstract void Draw(DrawList list);

    // ---- Kept by the renderer

    internal bool IsListed, IsWanted;
    bool isBelowScreen;

    internal SortingGroup? Group { get; private set; }

    /// What stands above it decides: particles and sprites below a canvas over the window belong to it.
    internal void FindPlaceInTree()
    {
        isBelowScreen = false;
        Group = null;
        for (var o = Object; o is not null; o = o.Parent)
        {
            Group = o.Get<SortingGroup>() ?? Group;
            isBelowScreen |= o != Object && o.Get<Drawable>() is { IsOverScreen: true };
        }
    }

    internal void RaiseBeforeDraw() => BeforeDraw?.Invoke(this);
}
