using System.Numerics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Game.Gui;

/// Night falls all around, and a light comes up behind something that one has waited for. Its rays turn all the time.
public sealed class Limelight : Component, IAnimated
{
    const float RaysTurn = 6, NightFalls = 4, Dark = 0.74f;

    static readonly Color Night = Color.Parse("#0d1650");

    /// Each island glows in its own colour, and warmer towards the middle.
    static readonly Color[] glows = [Color.Parse("#b8361f"), Color.Parse("#1f7be0"), Color.Parse("#a03ae0")],
        warm = [Color.Parse("#ff7d1a"), Color.Parse("#ff9a3c"), Color.Parse("#ff6f8f")];

    readonly List<(Visual Light, Color Colour)> lights = [];
    readonly Patch night = new() { TakesPointer = false, Color = Color.Clear };
    SceneObject rays = null!;
    float shown, dark;

    /// How bright it is to become; 0 lets the day come back.
    public float Strength { get; set; }

    /// Shines behind all of a window, with a few glints around what one gets there.
    /// <param name="y">above the middle of the screen</param>
    public static Limelight Behind(SceneObject window, float y, int island = 1)
    {
        var lit = Build(y, island, out var light);
        light.Strength = 1;
        window.With(lit, new SceneObject("Glints", Area.Fill(), new Glints(18)));
        lit.MoveToFirst();
        return light;
    }

    /// <param name="y">above the middle of the screen</param>
    /// <param name="island">whose colours it has</param>
    public static SceneObject Build(float y, int island, out Limelight light)
    {
        var made = light = new Limelight();
        var colours = (island - 1) % glows.Length;
        return new("Limelight", Area.Fill(), made, new SceneObject("Night", Area.Fill(-100), made.night),
            Light("effects/glow", 3000, 2300, glows[colours].WithAlpha(0.62f)), Light("effects/glow", 2100, 1700, warm[colours].WithAlpha(0.75f)),
            made.rays = Light("moments/rays", 2400, 2400, Color.Parse("#ffc54d").WithAlpha(0.66f)), Light("effects/glow", 1300, 1100, Color.Parse("#ffd35c").WithAlpha(0.8f)));

        SceneObject Light(string picture, float width, float height, Color colour)
        {
            var shown = new Large(picture);
            made.lights.Add((shown, colour));
            return new SceneObject("Light", new Area(width, height), shown).At(Anchors.Center, 0, y);
        }
    }

    void IAnimated.Animate()
    {
        var step = Math.Min(1, NightFalls * Time.UnscaledDelta);
        dark = Math.Clamp(dark + (Strength > 0 ? step : -step), 0, 1);
        shown += (Strength - shown) * Math.Min(1, 2 * step);
        night.Color = Night.WithAlpha(Dark * dark);
        // It breathes a little.
        var strength = shown * (1 + 0.06f * MathF.Sin((float)(Time.UnscaledNow % 1000) * 2.4f));
        foreach (var (light, colour) in lights)
            light.Color = colour.WithAlpha(Math.Min(1, colour.A * strength));
        rays.Rotation = (float)(Time.UnscaledNow * RaysTurn % 360);
    }

    /// Larger than the screen, and drawn in parts: some devices bend what is very large and turned.
    sealed class Large : Visual
    {
        const int Parts = 4;

        [Inject] readonly Pictures pictures = null!;

        readonly string name;

        public Large(string name) => (this.name, TakesPointer, Color) = (name, false, Color.Clear);

        protected override void Draw(DrawList list, float opacity)
        {
            if (Color.A <= 0)
                return;
            var (sprite, room, look) = (pictures[name], Area.Rect, LookThrough(opacity));
            var part = new Vector4(sprite.Picture.Z - sprite.Picture.X, sprite.Picture.W - sprite.Picture.Y, room.Width, room.Height) / Parts;
            list.Use(sprite.Texture);
            for (var row = 0; row < Parts; row++)
                for (var column = 0; column < Parts; column++)
                {
                    var (left, top) = (sprite.Picture.X + column * part.X, sprite.Picture.W - (row + 1) * part.Y);
                    list.Quad(Object.WorldMatrix, new(room.X + column * part.Z, room.Y + row * part.W, part.Z, part.W), new(left, top, left + part.X, top + part.Y), look);
                }
        }
    }
}
