/*
 * Draws its twinkling lights straight from the unscaled clock and keeps no state between frames.
 * Draw gives each light its own pace and splits its time into rounds; Chance turns index and round
 * into numbers that hold still until the round ends.
 */
using System.Numerics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Mathematics;

namespace Cloudlift.Game.Gui;

/// Small lights that twinkle here and there over its area, none of them in the middle.
public sealed class Glints : Visual
{
    const float Golden = 2.39996f;

    static readonly Color Warm = Color.Parse("#fff0c0");

    [Inject] readonly Pictures pictures = null!;

    readonly int count;
    readonly float largest;

    public Glints(int count, float largest = 120) => (this.count, this.largest, TakesPointer) = (count, largest, false);

    /// How bright they are together, from 0 to 1.
    public float Strength { get; set; } = 1;

    protected override void Draw(DrawList list, float opacity)
    {
        if (Strength <= 0)
            return;
        var glint = pictures["moments/glint"];
        list.Use(glint.Texture);
        // Kept below 1000 so that a float still resolves single frames after hours of running.
        var (room, now) = (Area.Rect, (float)(Stage.Time.UnscaledNow % 1000));
        for (var i = 0; i < count; i++)
        {
            // Each round somewhere else.
            var time = now * (0.45f + 0.3f * Chance(i)) + 7 * Chance(i + 50);
            var round = MathF.Floor(time);
            // Dark at both ends of a round, which hides the jump to the next place: time 3.25 is
            // round 3 at about 0.71.
            var light = MathF.Sin((time - round) * MathF.PI);
            var (sin, cos) = MathF.SinCos(i * Golden + round * 1.7f);
            // Never below 0.32 of the way to the edge, which keeps the middle free.
            var far = 0.32f + 0.68f * MathF.Sqrt(Chance(i * 3 + round));
            var size = largest * (0.3f + 0.7f * Chance(i + 9 * round)) * light;
            var look = new Look(Warm.WithAlpha(light * Strength)).Faded(opacity) with { Glow = 1 };
            list.Quad(Object.WorldMatrix, Rect.Around(room.Centre + new Vector2(cos * room.Width, sin * room.Height) * (far / 2), new(size)), glint.Picture, look);
        }
    }

    /// The same for the same number.
    static float Chance(float of) => MathF.Abs(MathF.Sin(of * 12.9898f + 4.1f) * 43758.5453f) % 1;
}
