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

    /// Drawn after all cameras, over the whole window, in pixels.
    protected internal virtual bool IsOverScreen => false;

    /// Draws all drawables below its object itself, each where it stands in the tree: they fade with it and keep to its edges.
    protected internal virtual bool DrawsPartsBelow => false;

    /// One of those is new.
    protected virtual void PartJoined() { }

    /// Where it stands among all others.
    internal virtual (SortingLayer Layer, int Order) ShownAt => (SortingLayer, SortingOrder);

    protected internal abstract void Draw(DrawList list);

    // ---- Kept by the renderer

    internal bool IsListed, IsWanted;

    internal SortingGroup? Group { get; private set; }

    /// The same with its group.
    internal (SortingLayer Layer, int Order) SortedAt => Group is { IsOn: true } group ? (group.SortingLayer, group.SortingOrder) : ShownAt;

    /// Something above draws it.
    internal bool IsPart { get; private set; }

    internal void FindPlaceInTree()
    {
        Drawable? whole = null;
        Group = null;
        for (var o = Object; o is not null; o = o.Parent)
        {
            Group = o.Get<SortingGroup>() ?? Group;
            for (var i = 0; i < o.Components.Count && whole is null; i++)
                if (o.Components[i] is Drawable { DrawsPartsBelow: true } above && above != this)
                    whole = above;
        }
        IsPart = whole is not null && !DrawsPartsBelow;
        if (IsPart)
            whole!.PartJoined();
    }

    /// What fails leaves a gap and nothing more.
    internal void DrawInto(DrawList list)
    {
        try { Draw(list); }
        catch (Exception failure) { Diagnostics.Log.Exception($"{this}.{nameof(Draw)}", failure); }
    }
}
