using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;

namespace Cloudlift.Game.Gui;

/// A picture that only adds its light to what lies behind.
public sealed class Shine : Visual
{
    [Inject] readonly Pictures pictures = null!;

    readonly string name = "";
    Sprite? sprite;

    /// By its name among the game's pictures.
    public Shine(string name) : this(sprite: null) => this.name = name;

    public Shine(Sprite? sprite) => (this.sprite, TakesPointer) = (sprite, false);

    protected override void Draw(DrawList list, float opacity)
    {
        if (Color.A <= 0)
            return;
        sprite ??= pictures[name];
        list.Use(sprite.Texture, Material, Own);
        list.Quad(Object.WorldMatrix, Area.Rect, sprite.Picture, LookThrough(opacity) with { Glow = 1 });
    }
}
