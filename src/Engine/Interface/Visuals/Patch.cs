using System.Numerics;
using Cloudlift.Engine.Drawing;

namespace Cloudlift.Engine.Interface;

/// A plain area of one colour. With a clear colour it only catches the pointer.
public sealed class Patch : Visual
{
    static readonly Vector4 Whole = new(0, 0, 1, 1);

    protected internal override void Draw(DrawList list, float opacity)
    {
        if (Color.A <= 0)
            return;
        list.Use(Texture.White, Material, Own);
        list.Quad(Object.WorldMatrix, Area.RectNow, Whole, LookThrough(opacity));
    }
}
