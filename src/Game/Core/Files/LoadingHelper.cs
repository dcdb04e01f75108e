using System.Buffers.Binary;
using System.IO.Compression;
using System.Text;
using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Routines;

namespace Cloudlift.Game;

/// Downloads and their kind, by names relative to the player's data folder. Names may come from the server:
/// one that would lead out of the folder is refused, and then nothing is written, deleted or asked for again.
/// A file is replaced only as a whole, and never by compressed data that was cut off.
public sealed class LoadingHelper(Folder data, Folder content)
{
    const string Compressed = ".gz";

    /// Bytes that a compressed text may unpack to: hundreds of times what the game's own have. A small file can hold gigabytes.
    const int LongestText = 32 << 20;

    public string FullPath(string path) => data.Root + "/" + path;

    public bool Exists(string path) => data.Exists(path);

    /// False when it was refused, and all is as before.
    public bool StoreToFile(string path, ReadOnlySpan<byte> bytes)
    {
        if (!IsAllowed(path))
            return false;
        if (path.EndsWith(Compressed, StringComparison.Ordinal) && !TryUnpack(bytes.ToArray(), out _))
        {
            Log.Error($"[Files] {path} came incomplete or is far too large ({bytes.Length} bytes) and was not stored{(Exists(path) ? "; the earlier copy stays" : "")}");
            return false;
        }
        data.Write(path, bytes);
        return true;
    }

    public bool StoreToFile(string path, string text) => StoreToFile(path, Encoding.UTF8.GetBytes(text));

    /// Empty when there is no such file.
    public string DecompressFromFile(string path)
    {
        if (!Exists(path))
            return "";
        if (!TryUnpack(data.Read(path), out var unpacked))
            throw new InvalidDataException($"{path} is damaged or far too large");
        using var reader = new StreamReader(unpacked, Encoding.UTF8);
        return reader.ReadToEnd();
    }

    /// Replaces the file if there is one.
    public void CompressBinaryToFile(string path, ReadOnlySpan<byte> bytes)
    {
        if (!IsAllowed(path))
            return;
        using var compressed = new MemoryStream();
        using (var gzip = new GZipStream(compressed, CompressionLevel.Optimal, leaveOpen: true))
            gzip.Write(bytes);
        data.Write(path, compressed.GetBuffer().AsSpan(0, (int)compressed.Length));
    }

    public void CompressToExistingFile(string path, string text) => CompressBinaryToFile(path, Encoding.UTF8.GetBytes(text));

    /// False, and nothing done, when the file exists.
    public bool CompressToFile(string path, ReadOnlySpan<byte> bytes)
    {
        if (!IsAllowed(path))
            return false;
        if (Exists(path))
        {
            Log.Info($"Can't compress to {path}, file exists");
            return false;
        }
        CompressBinaryToFile(path, bytes);
        return true;
    }

    /// Whether the file is missing or no longer the one that the server's index describes.
    public bool NeedReload(string path, int size, string md5) => IsAllowed(path)
        && (!Exists(path) || Length(path) != size || GetFileHash(path) != md5);

    /// Empty when there is no such file.
    public string GetFileHash(string path) => Exists(path) ? Cryptography.GetFileMd5(data.Resolve(path)) : "";

    /// False when there is nothing to copy.
    public bool CopyFile(string source, string destination)
    {
        if (!Exists(source) || !IsAllowed(destination))
            return false;
        data.Write(destination, data.Read(source));
        return true;
    }

    public void DeleteFile(string path)
    {
        if (IsAllowed(path) && Exists(path))
            data.Delete(path);
    }

    /// Gives the player's data the file that the game was shipped with: uncompressed there, compressed here.
    /// One that is here already stays, which is a success too.
    public IEnumerator<Wait> CopyFromStreamingAssets(string path, Action? success = null, Action? error = null)
    {
        var source = path.EndsWith(Compressed, StringComparison.Ordinal) ? path[..^Compressed.Length] : path;
        var copying = Task.Run(() => CompressToFile(path, content.Read(source)));
        yield return Wait.Until(() => copying.IsCompleted);
        if (copying.IsCompletedSuccessfully)
            success?.Invoke();
        else
        {
            Log.Error($"[Files] Cannot copy {content.Root}/{source}: {copying.Exception?.InnerException?.Message}");
            error?.Invoke();
        }
    }

    long Length(string path) => new FileInfo(data.Resolve(path)).Length;

    bool IsAllowed(string path)
    {
        if (data.TryResolve(path, out _))
            return true;
        Log.Error($"[Files] Refused the name \"{path}\": it leads out of {data.Root}");
        return false;
    }

    /// A compressed file ends with the length of what it holds; one that was cut off may still unpack without complaint.
    public static bool TryUnpack(byte[] gzip, out MemoryStream unpacked, int longest = LongestText)
    {
        unpacked = new();
        using var stream = new GZipStream(new MemoryStream(gzip), CompressionMode.Decompress);
        var part = new byte[16 << 10];
        try
        {
            for (int read; unpacked.Length <= longest && (read = stream.Read(part)) > 0;)
                unpacked.Write(part, 0, read);
        }
        catch (InvalidDataException) { return false; }
        unpacked.Position = 0;
        return gzip.Length > 4 && unpacked.Length <= longest && unpacked.Length == BinaryPrimitives.ReadUInt32LittleEndian(gzip.AsSpan(^4..));
    }
}
