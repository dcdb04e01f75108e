using System.Numerics;
using System.Runtime.InteropServices;

namespace Cloudlift.Engine.Drawing;

/// How a quad differs from the plain picture. It travels in the vertices, so that sprites with
/// different looks still go to the screen in one batch.
///
/// picture x tint -> grey -> fill -> dimming -> opacity
[StructLayout(LayoutKind.Sequential)]
public struct Look : IEquatable<Look>
{
    /// Multiplied with the picture, opacity included.
    public uint Tint;

    /// The picture's colour is mixed with this one, as far as its alpha says. Letters: the outline's colour.
    public uint Fill;

    /// The same once more, after the fill.
    public uint Dimming;

    byte opacity, grey, glow, outline;

    public static readonly Look Plain = new(Color.White);

    public Look(Color tint)
    {
        Tint = tint.Packed;
        opacity = 128;
    }

    /// From 0 to 2. Above 1 it makes half transparent parts denser.
    public float Opacity
    {
        readonly get => opacity / 128f;
        set => opacity = (byte)Math.Clamp(value * 128 + 0.5f, 0, 255);
    }

    /// From 0 (as it is) to 1 (without colour).
    public float Grey { readonly get => grey / 255f; set => grey = (byte)Color.Byte(value); }

    /// From 0 (covers what lies behind) to 1 (only adds light to it).
    public float Glow { readonly get => glow / 255f; set => glow = (byte)Color.Byte(value); }

    /// Letters only: the width of the outline, as a share of what the glyph picture has room for.
    public float Outline { readonly get => outline / 255f; set => outline = (byte)Color.Byte(value); }

    /// The look of letters, for <see cref="Material.Letters"/>.
    public static Look Letters(Color face, Color outline = default, float outlineWidth = 0) =>
        new(face) { Fill = outline.Packed, Outline = outlineWidth };

    public readonly bool Equals(Look other) =>
        (Tint, Fill, Dimming, opacity, grey, glow, outline) == (other.Tint, other.Fill, other.Dimming, other.opacity, other.grey, other.glow, other.outline);

    public override readonly bool Equals(object? other) => other is Look look && Equals(look);
    public override readonly int GetHashCode() => HashCode.Combine(Tint, Fill, Dimming, opacity, grey, glow, outline);

    /// One factor for each colour says it all: no grey, nothing mixed in, and not denser than it was drawn.
    internal readonly bool IsTintOnly => grey == 0 && Fill >> 24 == 0 && Dimming >> 24 == 0 && opacity <= 128;

    internal readonly bool IsPlain => IsTintOnly && Tint == uint.MaxValue && opacity == 128 && glow == 0;

    /// The picture is only a shape, as of shadows: all of it has one colour.
    internal readonly bool IsShapeOnly => Fill >> 24 == 255 && opacity <= 128;

    /// Nothing of what lies behind shines through a solid picture.
    internal readonly bool IsSolid => Tint >> 24 == 255 && opacity >= 128 && glow == 0;

    /// The colour that a plain picture is filled with, if nothing of its own is left to see; else 0.
    internal readonly uint OnlyColour => Fill >> 24 == 255 && Dimming >> 24 == 0 && glow == 0 ? Fill : 0;

    /// The same, seen through a group of this opacity.
    public readonly Look Faded(float share)
    {
        if (share >= 1)
            return this;
        var faded = this;
        faded.Tint = Tint & 0xffffff | (uint)((Tint >> 24) * Math.Max(share, 0) + 0.5f) << 24;
        if (outline != 0)
            faded.Fill = Fill & 0xffffff | (uint)((Fill >> 24) * Math.Max(share, 0) + 0.5f) << 24;
        return faded;
    }
}

/// A corner as the graphics card gets it: 32 bytes. The picture place runs from 0 to 1, v downwards.
[StructLayout(LayoutKind.Sequential)]
public struct Vertex(Vector2 place, Vector2 picture, Look look)
{
    public Vector2 Place = place;
    public Vector2 Picture = picture;
    public Look Look = look;
}
