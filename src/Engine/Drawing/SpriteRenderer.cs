using System.Numerics;
using Cloudlift.Engine.Mathematics;

namespace Cloudlift.Engine.Drawing;

/// Shows a sprite on its object's place.
public sealed class SpriteRenderer : Drawable
{
    public SpriteRenderer() { }
    public SpriteRenderer(Sprite? sprite) => Sprite = sprite;

    public Sprite? Sprite { get; set; }

    public bool FlipX { get; set; }
    public bool FlipY { get; set; }

    /// Where the sprite lies around the object's position, in units: turned over at its pivot as it is drawn.
    public Rect Bounds
    {
        get
        {
            var bounds = Sprite?.Bounds ?? default;
            return new(FlipX ? -bounds.Right : bounds.X, FlipY ? -bounds.Top : bounds.Y, bounds.Width, bounds.Height);
        }
    }

    /// In units: the sprite is stretched to it, its border keeping its width. None is the sprite's own size.
    public Vector2? Size { get; set; }

    /// With a size: how many units each pixel of the border takes. 0 is as the sprite was drawn for.
    public float BorderScale { get; set; }

    /// Shown only inside this rectangle of the world. Costs the sprite its place in the batch while it is set.
    public Rect? Within { get; set; }

    protected internal override Texture? MainTexture => Sprite?.Texture;

    protected internal override void Draw(DrawList list)
    {
        if (Sprite is not { } sprite)
            return;
        var before = list.Clip;
        if (Within is { } within)
            list.ClipTo(within);
        var place = Object.WorldMatrix;
        if (FlipX || FlipY)
            place = Matrix3x2.CreateScale(FlipX ? -1 : 1, FlipY ? -1 : 1) * place;
        if (Size is { } size)
            list.Sprite(sprite, place, new Rect(-sprite.Pivot.X * size.X, -sprite.Pivot.Y * size.Y, size.X, size.Y), Look, Material, Own, BorderScale);
        else
            list.Sprite(sprite, place, Look, Material, Own);
        if (Within != null)
            list.Unclip(before);
    }
}
