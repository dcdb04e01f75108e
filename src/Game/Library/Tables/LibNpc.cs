using System.Diagnostics.CodeAnalysis;

namespace Cloudlift.Game.Library;

/// Somebody who lives on the map. Asset is the portrait; DbId the row that keeps the state in the save, none when it is forgotten.
public sealed record NpcInfo(int Id, string? StringId, string? Asset, int? DbId);

public interface ILibNpc
{
    NpcInfo? this[int id] { get; }
    bool TryGetByStringId(string stringId, [NotNullWhen(true)] out NpcInfo? info);

    /// What the pictures of somebody are called, wherever they live.
    string PersonOf(string stringId);
}

public sealed class LibNpc : DesignTable<NpcInfo>, ILibNpc
{
    public bool TryGetByStringId(string stringId, [NotNullWhen(true)] out NpcInfo? info)
    {
        foreach (var npc in EachItem)
            if (npc.StringId == stringId)
            {
                info = npc;
                return true;
            }
        info = null;
        return false;
    }

    public string PersonOf(string stringId) => TryGetByStringId(stringId, out var info) && info.Asset is { Length: > 0 } asset ? asset.Split('_')[^1] : stringId.ToLowerInvariant();

    internal void Read(DesignDocument document, string table)
    {
        Clear();
        document.EachRecord(table, json =>
        {
            var npc = new NpcInfo(json["id"].AsInt(), json["stringId"].AsText(), json["asset"].AsText(),
                json["dbId"] is { IsAbsent: false } row ? row.AsInt() : null);
            Add(npc.Id, npc);
        });
    }
}
