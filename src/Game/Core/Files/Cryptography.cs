using System.Buffers.Binary;
using System.Numerics;
using System.Text;

namespace Cloudlift.Game;

/// MD5 as 32 small hexadecimal digits: how the game and its server tell whether both have the same, and the server's way to sign.
/// .NET asks OpenSSL for it on Linux, and ends the whole program where that is missing; but only a server needs OpenSSL.
public static class Cryptography
{
    const int Block = 64;

    static readonly uint[] Sines = [.. Enumerable.Range(1, Block).Select(i => (uint)(Math.Abs(Math.Sin(i)) * (1L << 32)))];
    static readonly int[] Turns = [7, 12, 17, 22, 5, 9, 14, 20, 4, 11, 16, 23, 6, 10, 15, 21];

    public static string GetMd5Hash(ReadOnlySpan<byte> data)
    {
        Span<uint> sum = [0x67452301, 0xefcdab89, 0x98badcfe, 0x10325476];
        var whole = data.Length / Block * Block;
        Add(data[..whole], sum);

        // A bit, zeros, and the length in bits fill the last block, or two.
        Span<byte> rest = stackalloc byte[data.Length - whole + 9 <= Block ? Block : 2 * Block];
        rest.Clear();
        data[whole..].CopyTo(rest);
        rest[data.Length - whole] = 0x80;
        BinaryPrimitives.WriteInt64LittleEndian(rest[^8..], data.Length * 8L);
        Add(rest, sum);

        Span<byte> hash = stackalloc byte[16];
        for (var i = 0; i < sum.Length; i++)
            BinaryPrimitives.WriteUInt32LittleEndian(hash[(4 * i)..], sum[i]);
        return Convert.ToHexStringLower(hash);
    }

    public static string GetMd5Hash(string text) => GetMd5Hash(Encoding.UTF8.GetBytes(text));

    /// <param name="path">the full path</param>
    public static string GetFileMd5(string path) => GetMd5Hash(File.ReadAllBytes(path));

    static void Add(ReadOnlySpan<byte> blocks, Span<uint> sum)
    {
        for (; blocks.Length > 0; blocks = blocks[Block..])
        {
            var (a, b, c, d) = (sum[0], sum[1], sum[2], sum[3]);
            for (var i = 0; i < Block; i++)
            {
                var (mix, word) = (i / 16) switch
                {
                    0 => (b & c | ~b & d, i),
                    1 => (b & d | c & ~d, 5 * i + 1),
                    2 => (b ^ c ^ d, 3 * i + 5),
                    _ => (c ^ (b | ~d), 7 * i),
                };
                mix += a + Sines[i] + BinaryPrimitives.ReadUInt32LittleEndian(blocks[(word % 16 * 4)..]);
                (a, b, c, d) = (d, b + BitOperations.RotateLeft(mix, Turns[i / 16 * 4 + i % 4]), b, c);
            }
            (sum[0], sum[1], sum[2], sum[3]) = (sum[0] + a, sum[1] + b, sum[2] + c, sum[3] + d);
        }
    }
}
