using System.Text;
using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Game.Library;

namespace Cloudlift.Game.Network;

/// What a server offers passes here before it takes the place of anything. Whatever is refused leaves all as it was.
public sealed class Gate(Folder content)
{
    /// Bytes of one file and of all together, and how many there may be: many times what the game has today.
    const int LargestFile = 128 << 20;
    const long LargestSum = 512L << 20;
    const int MostFiles = 1000;

    long sum;
    int count;

    /// A new index is read.
    public void Begin() => (sum, count) = (0, 0);

    /// Before a file is asked for.
    public bool Accepts(string key, FileEntry entry)
    {
        if (entry.Size is > 0 and <= LargestFile && sum + entry.Size <= LargestSum && count < MostFiles)
        {
            sum += entry.Size;
            count++;
            return true;
        }
        if (count <= MostFiles) // one line for all that follow
            Log.Error($"[Server] {key} is not fetched: {entry.Size} bytes, after {count} files with {sum}{(count == MostFiles ? ". Nor is anything after it" : "")}");
        count += count == MostFiles ? 1 : 0;
        return false;
    }

    /// Before a file that has come replaces the one that is here. None when it may.
    public string? WhyNot(string key, byte[] bytes)
    {
        if (key != LibraryDocument.LibKey)
            return null;
        if (!LoadingHelper.TryUnpack(bytes, out var text))
            return "it is damaged or far too large";
        var tables = new LibraryImpl();
        try
        {
            tables.LoadLibrary(Encoding.UTF8.GetString(text.GetBuffer(), 0, (int)text.Length));
        }
        catch (LibraryException failure)
        {
            return failure.Message;
        }
        return Playable.WhatIsMissing(tables, content)?.Message;
    }
}
