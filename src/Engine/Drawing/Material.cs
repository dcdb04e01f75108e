namespace Cloudlift.Engine.Drawing;

/// How a picture meets what lies behind it.
public enum Blend
{
    /// Covers it, as far as it is solid; a glowing look adds to it.
    Over,

    /// Darkens it: white changes nothing, black leaves nothing. For shadows and coloured light over a scene.
    Multiply,
}

/// A shader and its values. Things drawn with the same material go to the screen together,
/// so change a copy when only one of them shall look different.
public sealed class Material(string shader) : ShaderParameters
{
    /// Pictures with their <see cref="Look"/>; what everything has that names no other. Don't set values on it.
    public static readonly Material Pictures = new("picture");

    /// Letters from a texture of distances: sharp at any size, with the outline that the look names.
    public static readonly Material Letters = new("letters");

    static int made;

    internal readonly int Number = Interlocked.Increment(ref made);

    /// A file of content/shaders, without its ending.
    public string Shader { get; set { field = value; Version++; } } = shader;

    public Blend Blend { get; set { field = value; Version++; } }

    /// Whatever it is drawn on is solid as long as it isn't faded. Once such a thing fills the window, nothing behind it is drawn.
    public bool IsSolid { get; init; }

    public override string ToString() => Shader;
}
