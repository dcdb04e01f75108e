using System.Numerics;
using Cloudlift.Engine.Desktop;
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Map.Field;
using Cloudlift.Game.Map.Ground;

namespace Cloudlift.Gallery.Diagnostics;

/// Beside a camera: saves the world around it, a hundred pixels a unit, however large that is. An island says how much of it,
/// or a scene object "background" with a sprite.
public sealed class CameraScreenshot : Component
{
    const string Folder = "Temp/Screenshots";
    const int PixelsPerUnit = 100;

    /// Graphics cards have a largest texture, so large pictures are drawn in parts.
    const int LargestPart = 4000;

    [Inject] readonly IDrawDevice device = null!;

    /// Without it what the camera itself sees: painters and lights have layers of their own.
    public LayerMask? ScreenshotCullingMask { get; set; }

    /// The file; nothing when there is no camera or no picture could be taken.
    public string? Shoot()
    {
        if (Object.Get<Camera>() is not { } camera)
            return null;
        var (place, size) = (Object.Position, camera.Size);
        try
        {
            return Shoot(camera);
        }
        catch (Exception failure)
        {
            Log.Exception($"{nameof(CameraScreenshot)}", failure);
            return null;
        }
        finally
        {
            (Object.Position, camera.Size) = (place, size);
        }
    }

    string Shoot(Camera camera)
    {
        var (width, height) = (16000, 9000);
        var middle = Object.Position;
        if (Stage.Find("background") is { } background && background.Get<SpriteRenderer>()?.Sprite is { } sprite)
        {
            var scale = PixelsPerUnit / sprite.PixelsPerUnit;
            width = (int)MathF.Round(Math.Abs(background.WorldScale.X) * scale * sprite.Rectangle.Width);
            height = (int)MathF.Round(Math.Abs(background.WorldScale.Y) * scale * sprite.Rectangle.Height);
            middle = new(background.WorldPosition.X, background.WorldPosition.Y, middle.Z);
        }
        else if (Stage.SceneContainer.Find<GameLevelSettings>() is { } island)
        {
            // As somebody would see it who looks from far away: daylight and lamps belong to the whole view, so it is drawn in one piece.
            var high = Math.Max(island.Box.Height, island.Box.Width / camera.Aspect);
            (width, height) = ((int)(high * camera.Aspect * PixelsPerUnit), (int)(high * PixelsPerUnit));
            middle = new(island.Box.Centre, middle.Z);
            (Object.Position, camera.Size) = (middle, high / 2);
            (Stage.SceneContainer.Find<LightController>() as ILateUpdated)?.LateUpdate();
        }
        var pixels = new byte[4L * width * height];
        for (var top = 0; top < height; top += LargestPart)
            for (var left = 0; left < width; left += LargestPart)
            {
                var (across, down) = (Math.Min(LargestPart, width - left), Math.Min(LargestPart, height - top));
                Object.Position = middle + new Vector3(left + across / 2f - width / 2f, height / 2f - top - down / 2f, 0) / PixelsPerUnit;
                camera.Size = down / (PixelsPerUnit * 2f);
                Draw(camera, across, down, pixels, left, top, width);
            }
        Directory.CreateDirectory(Folder);
        var file = $"{Folder}/Screenshot-{width}x{height}-{DateTime.UtcNow.ToFileTimeUtc()}.PNG";
        PictureFile.Write(file, pixels, width, height);
        return file;
    }

    void Draw(Camera camera, int width, int height, byte[] into, int left, int top, int intoWidth)
    {
        var part = new RenderTexture("Screenshot", width, height);
        try
        {
            camera.Render(part, ScreenshotCullingMask);
            var rows = device.Read(part, out _, out _);
            for (var row = 0; row < height; row++)
                rows.AsSpan(4 * row * width, 4 * width).CopyTo(into.AsSpan((int)(4L * ((top + row) * intoWidth + left))));
        }
        finally
        {
            device.Release(part);
        }
    }
}
