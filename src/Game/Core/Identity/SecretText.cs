using System.Security.Cryptography;
using System.Text;
using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Diagnostics;

namespace Cloudlift.Game;

/// A text that stays on this device: encrypted with a key made for this installation, both readable by the user alone.
/// Windows keeps the key itself under the user's password; elsewhere a copy is worth nothing without the key.
public sealed class SecretText(Folder data, string name)
{
    const int KeySize = 32;

    static readonly int NonceSize = AesGcm.NonceByteSizes.MaxSize, TagSize = AesGcm.TagByteSizes.MaxSize;

    string? known;

    /// Empty when there is none, or when it can't be read any more.
    public string Value
    {
        get => known ??= Read();
        set
        {
            known = value;
            Write(value);
        }
    }

    string Read()
    {
        if (!data.Exists(name))
            return "";
        try
        {
            ReadOnlySpan<byte> stored = data.Read(name);
            var text = new byte[stored.Length - NonceSize - TagSize];
            using var cipher = new AesGcm(ReadKey(), TagSize);
            cipher.Decrypt(stored[..NonceSize], stored[(NonceSize + TagSize)..], stored.Slice(NonceSize, TagSize), text);
            return Encoding.UTF8.GetString(text);
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException or CryptographicException or ArgumentException or OverflowException)
        {
            Log.Error($"[Identity] {data.Root}/{name} can't be read: {failure.Message}. The server won't recognise this player; the game goes on without it.");
            return "";
        }
    }

    void Write(string value)
    {
        try
        {
            var text = Encoding.UTF8.GetBytes(value);
            var stored = new byte[NonceSize + TagSize + text.Length].AsSpan();
            RandomNumberGenerator.Fill(stored[..NonceSize]);
            using var cipher = new AesGcm(GetKey(), TagSize);
            cipher.Encrypt(stored[..NonceSize], text, stored[(NonceSize + TagSize)..], stored.Slice(NonceSize, TagSize));
            data.WritePrivate(name, stored);
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            Log.Error($"[Identity] {data.Root}/{name} can't be written: {failure.Message}. The server will recognise this player until the game closes.");
        }
    }

    string KeyName => name + ".key";

    byte[] GetKey()
    {
        if (data.Exists(KeyName))
            try
            {
                return ReadKey();
            }
            catch (CryptographicException)
            {
                // Of another user or computer. What it opened is replaced now.
            }
        var key = RandomNumberGenerator.GetBytes(KeySize);
        data.WritePrivate(KeyName, OperatingSystem.IsWindows() ? ProtectedData.Protect(key, null, DataProtectionScope.CurrentUser) : key);
        return key;
    }

    byte[] ReadKey()
    {
        var key = data.Read(KeyName);
        if (OperatingSystem.IsWindows())
            key = ProtectedData.Unprotect(key, null, DataProtectionScope.CurrentUser);
        return key.Length == KeySize ? key : throw new CryptographicException($"its key has {key.Length} bytes");
    }
}
