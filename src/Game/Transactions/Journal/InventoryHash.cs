using System.Buffers.Binary;
using System.Runtime.InteropServices;
using Cloudlift.Game.Library;

namespace Cloudlift.Game.Transactions;

/// A fingerprint of what the player owns and of the match-3 level reached. The server compares it with its own,
/// to notice when the two have drifted apart.
public static class InventoryHash
{
    /// Hearts come back with time, and what the player has none of doesn't count.
    public static string CalculateHash(IEnumerable<KeyValuePair<int, int>> items, int level)
    {
        var owned = new List<(int Id, int Amount)>();
        foreach (var (id, amount) in items)
            if (id != Reward.HeartsId && amount > 0)
                owned.Add((id, amount));
        CollectionsMarshal.AsSpan(owned).Sort();

        var bytes = new byte[owned.Count * 12 + 4];
        var rest = bytes.AsSpan();
        foreach (var (id, amount) in owned)
        {
            BinaryPrimitives.WriteInt32LittleEndian(rest, id);
            BinaryPrimitives.WriteInt64LittleEndian(rest[4..], amount);
            rest = rest[12..];
        }
        BinaryPrimitives.WriteInt32LittleEndian(rest, level);
        return Cryptography.GetMd5Hash(bytes);
    }
}
