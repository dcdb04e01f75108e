using System.Numerics;
using Cloudlift.Engine.Mathematics;

namespace Cloudlift.Engine.Drawing;

/// The widths of the four edges that keep their size when a picture is stretched, in pixels.
public readonly record struct Border(float Left, float Bottom, float Right, float Top)
{
    public bool IsNone => this == default;
}

/// A part of a texture, in pixels counted from the texture's top left corner.
public readonly record struct PixelRect(int X, int Y, int Width, int Height);

/// A picture: a part of a texture and how it sits in the world.
public sealed class Sprite
{
    public Sprite(Texture texture, PixelRect? part = null, string? name = null)
    {
        Texture = texture;
        Rectangle = part ?? new PixelRect(0, 0, texture.Width, texture.Height);
        Name = name ?? texture.Name;
        Picture = new Vector4(
            (float)Rectangle.X / texture.Width,
            (float)Rectangle.Y / texture.Height,
            (float)(Rectangle.X + Rectangle.Width) / texture.Width,
            (float)(Rectangle.Y + Rectangle.Height) / texture.Height);
    }

    public string Name { get; }
    public Texture Texture { get; }
    public PixelRect Rectangle { get; }

    /// The point that sits on the object's position, as a share of the size from the lower left.
    public Vector2 Pivot { get; init; } = new(0.5f, 0.5f);

    public Border Border { get; init; }
    public float PixelsPerUnit { get; init; } = 100;

    /// In world units.
    public Vector2 Size => new(Rectangle.Width / PixelsPerUnit, Rectangle.Height / PixelsPerUnit);

    /// Its part of the texture as left, top, right and bottom, from 0 to 1.
    public Vector4 Picture { get; }

    /// Where it lies around an object's position, in units.
    public Rect Bounds
    {
        get
        {
            var size = Size;
            return new Rect(-Pivot.X * size.X, -Pivot.Y * size.Y, size.X, size.Y);
        }
    }

    public override string ToString() => $"{Texture.Name}[{Name}]";
}
