using System.Diagnostics.CodeAnalysis;
using System.Security.Cryptography;
using System.Text;

namespace Cloudlift.Game;

/// MD5 as 32 small hexadecimal digits: how the server's index tells whether a file is still the right one.
[SuppressMessage("Security", "CA5351", Justification = "Compares versions of files, protects nothing")]
public static class Cryptography
{
    public static string GetMd5Hash(ReadOnlySpan<byte> data) => Convert.ToHexStringLower(MD5.HashData(data));

    public static string GetMd5Hash(string text) => GetMd5Hash(Encoding.UTF8.GetBytes(text));

    /// <param name="path">the full path</param>
    public static string GetFileMd5(string path)
    {
        using var file = File.OpenRead(path);
        return Convert.ToHexStringLower(MD5.HashData(file));
    }
}
