namespace Cloudlift.Game.Library;

/// One level of the exploration map. ChapterId is its episode; the main level is where the episode begins.
public sealed record GameLevel(int Id, string? Asset, bool IsMain, int ChapterId, string? Hash);

public sealed class LibGameLevels : DesignTable<GameLevel>
{
    public bool IsMainLevel(int levelId) => this[levelId] is { IsMain: true };

    /// Empty for an unknown level.
    public string LevelAsset(int levelId) => this[levelId]?.Asset ?? "";

    /// The id of the episode's first main level, 0 when it has none.
    public int GetMainLevelForChapter(int chapterId)
    {
        foreach (var level in EachItem)
            if (level.IsMain && level.ChapterId == chapterId)
                return level.Id;
        return 0;
    }

    internal void Read(DesignDocument document, string table)
    {
        Clear();
        document.EachRecord(table, json =>
        {
            var level = new GameLevel(
                json["id"].AsInt(), json["asset"].AsText(), json["isMain"].AsSwitch(), json["chapterId"].AsInt(), json["hash"].Idle().AsText());
            Set(level.Id, level);
        });
    }
}
