using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;

namespace Cloudlift.Game.Gui;

/// A picture that only adds its light to what lies behind.
public sealed class Shine : Visual
{
    [Inject] readonly Pictures pictures = null!;

    readonly string picture;

    public Shine(string picture) => (this.picture, TakesPointer) = (picture, false);

    protected override void Draw(DrawList list, float opacity)
    {
        if (Color.A <= 0)
            return;
        var sprite = pictures[picture];
        list.Use(sprite.Texture, Material, Own);
        list.Quad(Object.WorldMatrix, Area.Rect, sprite.Picture, LookThrough(opacity) with { Glow = 1 });
    }
}
