/*
 * Lets a renderer go through a frame without a graphics device, because each call returns at once
 * and keeps nothing.
 */
using Cloudlift.Engine.Drawing;

namespace Cloudlift.Benchmarks;

/// Takes everything and shows nothing.
sealed class Nowhere : IDrawDevice
{
    public void Draw(DrawList list, RenderTexture? target, Color? clear) { }
    public Task Prepare(Texture texture) => Task.CompletedTask;
    public void Release(Texture texture) { }

    public byte[] Read(RenderTexture? source, out int width, out int height)
    {
        (width, height) = (1, 1);
        // Four bytes for the single pixel of the 1 x 1 size given out above.
        return new byte[4];
    }
}
