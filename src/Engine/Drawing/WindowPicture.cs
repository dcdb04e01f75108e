using System.Numerics;

namespace Cloudlift.Engine.Drawing;

/// The window as it was shown last. Of the next picture only what is new is painted.
sealed class WindowPicture(IDrawDevice device)
{
    /// A larger share of the window is new: the picture as a whole.
    const float Most = 0.85f;

    /// While so many pictures in a row are new as a whole (the camera moves, say), none is kept: they go straight to the window.
    const int Busy = 5;

    readonly NewParts news = new();
    readonly StillGround ground = new(device);
    RenderTexture? picture;
    bool isKept;
    int newOnes = Busy;

    /// How much of the window the last picture painted anew, from 0 to 1.
    public float Painted { get; private set; }

    public void GiveBack()
    {
        picture?.Dispose();
        (picture, isKept, newOnes) = (null, false, Busy);
        ground.GiveBack();
    }

    public void Forget()
    {
        isKept = false;
        ground.Forget();
    }

    /// What the window shows may have been lost. False when there is nothing to show it with; the next one is kept, since nothing moves.
    public bool ShowAgain()
    {
        if (isKept)
            device.Show(picture!);
        else
            newOnes = 0;
        return isKept;
    }

    /// Draws the window's lists, one over the other, of which so many first commands look like last time. False when nobody would see a change.
    public bool Draw(ReadOnlySpan<DrawList> lists, int still, bool isFromScratch)
    {
        ground.Follow(still);
        news.Find(lists);
        var isNew = isFromScratch || news.Share > Most;
        Painted = isNew ? 1 : news.Share;
        if (Painted == 0)
            return false;
        newOnes = isNew ? newOnes + 1 : 0;
        if (newOnes > Busy || lists[0].Background is not { A: 1 })
        {
            isKept = false;
            DrawWhole(lists, null, isFromScratch);
            return true;
        }
        if (isNew || !isKept || picture!.Width != (int)lists[0].TargetSize.X || picture.Height != (int)lists[0].TargetSize.Y)
        {
            Prepare(lists[0].TargetSize);
            DrawWhole(lists, picture, isFromScratch);
            device.Show(picture!);
        }
        else
        {
            foreach (var part in news.Parts)
                ground.Draw(lists, picture, part);
            device.Show(picture, news.Parts);
        }
        isKept = true;
        return true;
    }

    void DrawWhole(ReadOnlySpan<DrawList> lists, RenderTexture? target, bool isFromScratch)
    {
        if (isFromScratch)
            ground.DrawAll(lists, target);
        else
            ground.Draw(lists, target, null);
    }

    void Prepare(Vector2 size)
    {
        if (picture?.Width == (int)size.X && picture.Height == (int)size.Y)
            return;
        picture?.Dispose();
        picture = new RenderTexture("Window", (int)size.X, (int)size.Y) { Smooth = false, IsLikeWindow = true };
    }
}
