using System.Numerics;
using Cloudlift.Engine.Mathematics;

namespace Cloudlift.Engine.Drawing;

/// Keeps the lowest things of the window as one picture: land and sea, board and scenery cost no more than a plain quad
/// wherever something moves above them. What changes among them now and then is painted into it.
sealed class StillGround(IDrawDevice device)
{
    /// More of the picture is taken in once it has stood still so often.
    const int Patience = 4;

    DrawList whole = new();
    readonly HiddenParts hidden = new();
    readonly NewParts news = new();
    readonly List<DrawList> seen = [];
    RenderTexture? picture;
    bool isOld, isLost;

    /// Commands that it is made of; that stood still last time; and more that may become part of it.
    int kept, stillBefore, more, waited;

    public void Forget() => isOld = isLost = true;

    public void GiveBack()
    {
        picture?.Dispose();
        (kept, stillBefore, picture, whole) = (0, 0, null, new());
        seen.Clear();
    }

    /// So many of the first commands look like last time. To be told of every picture. What changes twice in a row is in motion, and no ground.
    public void Follow(int still)
    {
        var resting = Math.Max(still, stillBefore);
        stillBefore = still;
        isOld |= still < kept;
        if (resting <= kept)
        {
            isOld |= resting < kept;
            (kept, waited) = (resting, 0);
            return;
        }
        more = waited == 0 ? resting : Math.Min(more, resting);
        if (++waited > Patience)
            (kept, waited, isOld) = (more, 0, true);
    }

    /// Draws the window's lists, one over the other, from scratch.
    public void DrawAll(ReadOnlySpan<DrawList> lists, RenderTexture? target) => Draw(lists, 0, int.MaxValue, target, null);

    /// Draws them over what is kept: all, or only what lies in one part.
    public void Draw(ReadOnlySpan<DrawList> lists, RenderTexture? target, Rect? part)
    {
        // A single one is as quick by itself.
        var isOfUse = kept > 1;
        if (isOfUse)
        {
            if (isOld)
                Renew(lists);
            whole.Within = part;
            device.Draw(whole, target, null);
        }
        Draw(lists, isOfUse ? kept : 0, int.MaxValue, target, part);
    }

    void Renew(ReadOnlySpan<DrawList> lists)
    {
        var (width, height) = ((int)lists[0].TargetSize.X, (int)lists[0].TargetSize.Y);
        if (picture is null || picture.Width != width || picture.Height != height)
        {
            picture?.Dispose();
            picture = new RenderTexture("Still ground", width, height) { Smooth = false, IsLikeWindow = true };
            whole.Begin(lists[0].TargetSize);
            whole.Use(picture);
            whole.Quad(Matrix3x2.Identity, new Rect(0, 0, width, height), new Vector4(0, 1, 1, 0), Look.Plain);
            isLost = true;
        }
        var left = kept;
        foreach (var list in lists)
        {
            list.Show(0, left);
            left -= list.Commands.Length;
        }
        news.Find(lists);
        foreach (var list in lists)
            list.Show(0, int.MaxValue);
        if (isLost)
            Draw(lists, 0, kept, picture, null);
        else
            foreach (var part in news.Parts)
                Draw(lists, 0, kept, picture, part);
        isOld = isLost = false;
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
