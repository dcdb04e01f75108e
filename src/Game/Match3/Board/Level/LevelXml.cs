namespace Cloudlift.Game.Match3;

/// One level as its designer wrote it: what stands where, what falls in, what to collect.
/// `docs/levels.md` explains every part; LevelFormat holds the names used in the file.
public sealed class LevelXml : LevelRecord
{
    /// What the document is called in messages: its address, such as "Match3/Levels/12.xml".
    public string Source = "";

    public int LevelMoves;
    public FrameScheme FrameScheme = new();
    public FrameBorderScheme FrameBorder = new();
    public TileMapInfoScheme TileMapInfoScheme = new();
    public List<LevelGoalScheme> LevelGoals = [];
    public List<DropLimitScheme> DropLimits = [];
    public List<TileInfoScheme> LevelTiles = [];
    public List<EmitterItemScheme> LevelCommonEmitters = [];
    public List<EmitterScheme> LevelEmitters = [];
    public List<FieldComponentScheme> LevelFieldEffects = [];
    public List<FieldComponentScheme> LevelFieldItems = [];
    public List<VaseTargetScheme> LevelVaseTargets = [];
    public List<TeleportInfoScheme> LevelTeleports = [];
    public List<WallInfoScheme> LevelWalls = [];
    public List<GiftBoxScheme> GiftBoxes = [];
    public AccumBonusScheme AccumBonus = new();
    public List<FrescoScheme> Fresco = [];
    public List<FrescoBlockerScheme> FrescoBlocker = [];
    public List<FieldComponentScheme> WheelDropZone = [];
    public List<TrayItemScheme> TrayItems = [];
    public List<FieldComponentScheme> LevelTutorItems = [];

    /// Elements and attributes of the file that mean nothing to the game. They do no harm, but are mostly slips.
    public List<LevelNote> Ignored = [];

    /// Where a record stands, for messages: "Match3/Levels/12.xml, line 40".
    public string Place(LevelRecord record) => record.Line > 0 ? $"{Source}, line {record.Line}" : Source;
}

/// Something worth saying about a line of a level document.
public readonly record struct LevelNote(int Line, string Text);

/// A part of a level document, with the line it starts on (0 when it was made in code).
public abstract class LevelRecord
{
    public int Line;
}
