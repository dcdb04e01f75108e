using System.Numerics;
using Cloudlift.Engine.Drawing;

namespace Cloudlift.Engine.Interface;

/// A whole texture on an area: what a camera drew, a downloaded image. Nothing while there is no texture.
public sealed class RawPicture : Visual
{
    public Texture? Texture { get; set; }

    /// The part that is shown: left, top, right and bottom, from 0 to 1.
    public Vector4 Part { get; set; } = new(0, 0, 1, 1);

    protected internal override void Draw(DrawList list, float opacity)
    {
        if (Texture is not { IsAlive: true } texture)
            return;
        list.Use(texture, Material, Own);
        list.Quad(Object.WorldMatrix, Area.RectNow, Part, LookThrough(opacity));
    }
}
