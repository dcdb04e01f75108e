using System.Numerics;
using Cloudlift.Engine.Mathematics;

namespace Cloudlift.Engine.Drawing;

/// Keeps the lowest things of the window as one picture while they stand still: land, board and scenery cost no more
/// than a plain quad, whatever moves above them.
sealed class StillGround(IDrawDevice device)
{
    /// What stands still is taken in once it has done so for more than one frame, or things that move in every second one would be
    /// painted twice; more of it, after so many.
    const int Patience = 4;

    DrawList whole = new();
    readonly HiddenParts hidden = new();
    readonly List<DrawList> seen = [];
    RenderTexture? picture;
    int kept, still, waited;

    public void Forget() => kept = 0;

    public void GiveBack()
    {
        picture?.Dispose();
        (kept, picture, whole) = (0, null, new());
        seen.Clear();
    }

    /// So many of the first commands look like last time. To be told of every picture.
    public void Follow(int commands)
    {
        still = commands;
        if (still < kept)
            kept = 0;
    }

    /// Draws the window's lists, one over the other: all, or only what lies in one part.
    public void Draw(ReadOnlySpan<DrawList> lists, RenderTexture? target, Rect? part)
    {
        if (part is null)
        {
            waited = still > kept ? waited + 1 : 0;
            if (still >= 2 && still > kept && waited > (kept == 0 ? 1 : Patience))
                Keep(lists, still);
        }
        if (kept > 0)
        {
            whole.Within = part;
            device.Draw(whole, target, null);
        }
        Draw(lists, kept, int.MaxValue, target, part);
    }

    void Keep(ReadOnlySpan<DrawList> lists, int commands)
    {
        var (width, height) = ((int)lists[0].TargetSize.X, (int)lists[0].TargetSize.Y);
        if (picture is null || picture.Width != width || picture.Height != height)
        {
            picture?.Dispose();
            picture = new RenderTexture("Still ground", width, height) { Smooth = false, IsLikeWindow = true };
        }
        Draw(lists, 0, commands, picture, null);
        whole.Begin(lists[0].TargetSize);
        whole.Use(picture);
        whole.Quad(Matrix3x2.Identity, new Rect(0, 0, width, height), new Vector4(0, 1, 1, 0), Look.Plain);
        (kept, waited) = (commands, 0);
    }

    /// These commands, counted through all lists, but for what others of them hide.
    void Draw(ReadOnlySpan<DrawList> lists, int from, int to, RenderTexture? target, Rect? part)
    {
        while (seen.Count < lists.Length)
            seen.Add(new DrawList());
        var passed = 0;
        foreach (var list in lists)
            passed += list.Commands.Length;
        hidden.Begin(lists[0].TargetSize, part);
        for (var i = lists.Length - 1; i >= 0; i--)
        {
            var (list, count) = (lists[i], lists[i].Commands.Length);
            passed -= count;
            var first = Math.Clamp(from - passed, 0, count);
            list.Show(first, Math.Clamp(to - passed, first, count));
            hidden.Remove(list, seen[i]);
            list.Show(0, int.MaxValue);
            seen[i].Within = part;
            if (passed < from || passed >= to)
                seen[i].Background = null;
        }
        for (var i = 0; i < lists.Length; i++)
            if (seen[i].Commands.Length > 0 || seen[i].Background is not null)
                device.Draw(seen[i], target, seen[i].Background);
    }
}
