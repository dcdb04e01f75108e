using System.Collections.Concurrent;
using Cloudlift.Engine.Drawing;
using Raylib_cs;

namespace Cloudlift.Engine.Desktop;

/// What the graphics card holds of textures: it gets them when they are first drawn, and images of files leave it when nobody has looked
/// at them for a while.
sealed unsafe class CardTextures(IDrawDevice device)
{
    /// So much may lie unused: pictures from files that nobody has looked at for this long. They can be loaded again.
    const long RoomForUnused = 6 << 20;
    const long MillisecondsToKeep = 5000;

    /// For pictures that were unpacked ahead and then not seen.
    const long MillisecondsToWait = 30000;

    readonly ConcurrentDictionary<Texture, (Task<PictureFile> Picture, long Since)> decoding = [];
    readonly List<WeakReference<Texture>> files = [];
    long tidied;

    /// The graphics card is none.
    public bool AreOnProcessor { get; set; }

    /// On any thread; the card forgets them on the game's own.
    public ConcurrentQueue<uint> Released { get; } = [];

    public Task Prepare(Texture texture) => texture.Handle != 0 || texture.File is null ? Task.CompletedTask : Decode(texture);

    Task<PictureFile> Decode(Texture texture) => decoding.GetOrAdd(texture, static texture =>
        (Task.Run(() => PictureFile.Decode(texture.File!, texture.Width, texture.Height, HasSmallerCopies(texture))), Environment.TickCount64)).Picture;

    public void Release(Texture texture)
    {
        if (decoding.TryRemove(texture, out var decoded))
            decoded.Picture.ContinueWith(static p => p.Result.Dispose());
        if (texture.Handle != 0)
            Released.Enqueue(texture.Handle);
        texture.Handle = 0;
    }

    /// For the next drawing, in the slot that is active.
    public void Use(Texture texture)
    {
        Rlgl.EnableTexture(HandleOf(texture));
        if (HasToFit(texture))
            FittingCopy.UseAll();
    }

    /// Whoever draws it chooses one of its smaller copies: see <see cref="FittingCopy"/>.
    public bool HasToFit(Texture texture) => AreOnProcessor && HasSmallerCopies(texture);

    public uint HandleOf(Texture texture)
    {
        if (texture.Handle == 0 || texture.Owner != device)
            Upload(texture);
        else if (texture.ChangedRows.End > 0)
            Update(texture);
        texture.LastSeen = Environment.TickCount64;
        return texture.Handle;
    }

    /// Makes room every few seconds, and says so.
    public bool Tidy()
    {
        if (Environment.TickCount64 - tidied <= MillisecondsToKeep)
            return false;
        MakeRoom();
        return true;
    }

    void MakeRoom()
    {
        tidied = Environment.TickCount64;
        MakeRoom(tidied - MillisecondsToKeep);
    }

    /// Those seen last stay longest, as many as there is room for.
    public void MakeRoom(long unseenSince, long room = RoomForUnused)
    {
        files.RemoveAll(static f => !f.TryGetTarget(out var texture) || texture.Handle == 0);
        files.Sort(static (a, b) => LastSeen(b).CompareTo(LastSeen(a)));
        foreach (var file in files)
            if (file.TryGetTarget(out var texture) && texture.LastSeen < unseenSince)
                if (BytesOf(texture) > room)
                    Release(texture);
                else
                    room -= BytesOf(texture);
        foreach (var (texture, decoded) in decoding)
            if (tidied - decoded.Since > MillisecondsToWait)
                Release(texture);
    }

    static long LastSeen(WeakReference<Texture> file) => file.TryGetTarget(out var texture) ? texture.LastSeen : 0;

    /// With its smaller copies.
    static long BytesOf(Texture texture) => texture.Width * texture.Height * 4L * 4 / 3;

    static bool HasSmallerCopies(Texture texture) => texture.Smooth && texture.File is not null && texture.Width * texture.Height >= 64;

    void Upload(Texture texture)
    {
        if (!texture.IsAlive)
            throw new ObjectDisposedException(texture.ToString(), "The texture was given back, but something still draws it");
        if (texture is RenderTexture)
            texture.Handle = Rlgl.LoadTexture(null, texture.Width, texture.Height, PixelFormat.UncompressedR8G8B8A8, 1);
        else if (texture.File is not null)
        {
            using var picture = Decode(texture).Result;
            decoding.TryRemove(texture, out _);
            MakeRoom();
            texture.Handle = HasToFit(texture) ? FittingCopy.Load((uint*)picture.Pixels, texture.Width, texture.Height, picture.Copies)
                : Rlgl.LoadTexture(picture.Pixels, texture.Width, texture.Height, PixelFormat.UncompressedR8G8B8A8, picture.Copies);
            texture.Coverage = picture.Coverage;
            files.Add(new WeakReference<Texture>(texture));
        }
        else
        {
            var pixels = Premultiplied(texture, 0, texture.Height);
            fixed (byte* data = pixels)
                texture.Handle = Rlgl.LoadTexture(data, texture.Width, texture.Height, FormatOf(texture), 1);
            texture.ChangedRows = default;
        }
        texture.Owner = device;

        if (HasSmallerCopies(texture))
        {
            Rlgl.TextureParameters(texture.Handle, Rlgl.TEXTURE_MIN_FILTER, Rlgl.TEXTURE_FILTER_MIP_LINEAR);
            Rlgl.TextureParameters(texture.Handle, Rlgl.TEXTURE_MIPMAP_BIAS_RATIO, (int)(-100 * FittingCopy.Sharper));
        }
        else
            Rlgl.TextureParameters(texture.Handle, Rlgl.TEXTURE_MIN_FILTER, texture.Smooth ? Rlgl.TEXTURE_FILTER_LINEAR : Rlgl.TEXTURE_FILTER_NEAREST);
        Rlgl.TextureParameters(texture.Handle, Rlgl.TEXTURE_MAG_FILTER, texture.Smooth ? Rlgl.TEXTURE_FILTER_LINEAR : Rlgl.TEXTURE_FILTER_NEAREST);
        var wrap = texture.Repeats ? Rlgl.TEXTURE_WRAP_REPEAT : Rlgl.TEXTURE_WRAP_CLAMP;
        Rlgl.TextureParameters(texture.Handle, Rlgl.TEXTURE_WRAP_S, wrap);
        Rlgl.TextureParameters(texture.Handle, Rlgl.TEXTURE_WRAP_T, wrap);
    }

    static void Update(Texture texture)
    {
        var (start, end) = texture.ChangedRows;
        texture.ChangedRows = default;
        (start, end) = (Math.Max(start, 0), Math.Min(end, texture.Height));
        if (texture.Pixels is null || start >= end)
            return;
        fixed (byte* data = Premultiplied(texture, start, end))
            Rlgl.UpdateTexture(texture.Handle, 0, start, texture.Width, end - start, FormatOf(texture), data);
    }

    static PixelFormat FormatOf(Texture texture) =>
        texture.BytesPerPixel == 1 ? PixelFormat.UncompressedGrayscale : PixelFormat.UncompressedR8G8B8A8;

    static ReadOnlySpan<byte> Premultiplied(Texture texture, int firstRow, int endRow)
    {
        var row = texture.Width * texture.BytesPerPixel;
        var part = texture.Pixels.AsSpan(firstRow * row, (endRow - firstRow) * row);
        if (texture.BytesPerPixel == 1)
            return part;
        var copy = part.ToArray();
        PictureFile.Premultiply(copy);
        return copy;
    }
}
