using Cloudlift.Engine.Drawing;

namespace Cloudlift.Engine.Hosting;

/// Takes all pictures and shows none: for tests and benchmarks that draw without a window.
public sealed class Nowhere : IDrawDevice
{
    public void Draw(DrawList list, RenderTexture? target, Color? clear) { }
    public void Show(RenderTexture picture) { }
    public Task Prepare(Texture texture) => Task.CompletedTask;
    public void Release(Texture texture) { }

    public byte[] Read(RenderTexture? source, out int width, out int height)
    {
        (width, height) = (1, 1);
        return new byte[4];
    }
}
