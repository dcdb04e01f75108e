using System.Numerics;

namespace Cloudlift.Engine.Drawing;

/// Keeps the lowest things of the window as one picture while they stand still: land, board and scenery cost no more
/// than a plain quad, whatever moves above them.
sealed class StillGround(IDrawDevice device)
{
    /// More that stands still is taken in once it has done so for this many frames.
    const int Patience = 4;

    readonly DrawList whole = new();
    RenderTexture? picture;
    int kept, waited;

    public void Forget() => kept = 0;

    /// Draws the window's lists, one over the other. So many of their first commands look like last time.
    public void Draw(ReadOnlySpan<DrawList> lists, int still)
    {
        if (still < kept)
            kept = 0;
        waited = still > kept ? waited + 1 : 0;
        if (still >= 2 && still > kept && (kept == 0 || waited > Patience))
            Keep(lists, still);
        if (kept > 0)
            device.Draw(whole, null, null);
        Draw(lists, kept, int.MaxValue, null);
    }

    void Keep(ReadOnlySpan<DrawList> lists, int commands)
    {
        var (width, height) = ((int)lists[0].TargetSize.X, (int)lists[0].TargetSize.Y);
        if (picture is null || picture.Width != width || picture.Height != height)
        {
            picture?.Dispose();
            picture = new RenderTexture("Still ground", width, height) { Smooth = false };
        }
        Draw(lists, 0, commands, picture);
        whole.Begin(lists[0].TargetSize);
        whole.Use(picture);
        whole.Quad(Matrix3x2.Identity, new Rect(0, 0, width, height), new Vector4(0, 0, 1, 1), Look.Plain);
        (kept, waited) = (commands, 0);
    }

    /// These commands, counted through all lists.
    void Draw(ReadOnlySpan<DrawList> lists, int from, int to, RenderTexture? target)
    {
        var passed = 0;
        foreach (var list in lists)
        {
            var count = list.Commands.Length;
            var background = passed >= from ? list.Background : null;
            list.Show(Math.Max(from - passed, 0), to - passed);
            if (list.Commands.Length > 0 || background is not null)
                device.Draw(list, target, background);
            list.Show(0, int.MaxValue);
            passed += count;
            if (passed >= to)
                return;
        }
    }
}
