using Cloudlift.Engine.Mathematics;

namespace Cloudlift.Engine.Drawing;

/// What brings pictures to a screen. The window implements it; nothing else in the game talks to a graphics card.
public interface IDrawDevice
{
    /// Draws everything of the list, in its order, into the texture or, without one, into the window.
    /// With a colour the whole target is cleared first.
    void Draw(DrawList list, RenderTexture? target, Color? clear);

    /// Copies a picture of the window's size into the window.
    void Show(RenderTexture picture);

    /// The same for a picture that the window shows already, but for these parts of it.
    void Show(RenderTexture picture, List<Rect> parts) => Show(picture);

    /// Whether things of this material look different from one moment to the next although nobody changed them.
    bool Moves(Material material) => false;

    /// Brings the texture to the graphics card before it is needed: decoding runs beside the game.
    Task Prepare(Texture texture);

    /// Lets go of images that were part of no picture since then (in milliseconds of the system's clock), and of free memory.
    void GiveBack(long unseenSince) { }

    /// Called on any thread.
    void Release(Texture texture);

    /// The pixels of the texture or the window, four bytes each, the top row first.
    byte[] Read(RenderTexture? source, out int width, out int height);
}

public static class DrawDeviceParts
{
    /// The same for images of atlases, and for pictures with files of their own.
    public static void Prepare(this IDrawDevice device, Pictures pictures, params ReadOnlySpan<string> names)
    {
        foreach (var name in names)
            if (pictures.FindImage(name) is { } image)
                device.Prepare(image);
    }
}
