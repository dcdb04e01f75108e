/*
 * Describes the level document as nested record formats: small ones for single rows, put together
 * by List and Record into Level, the only one that other code can reach. LevelReader reads a
 * document through Level, and DeepClone copies one through it. Each entry pairs a name in the text
 * with an accessor, so a field can be renamed in C# without touching the documents. Static fields
 * are initialised from top to bottom, so a format has to stand above those that use it, or they
 * would be handed null.
 */
namespace Cloudlift.Game.Match3.Levels;

/// The names of everything in a level document, with the place each is kept in.
/// An item of a list is named after its record, whatever the list is called.
static class LevelFormat
{
    /// <summary>
    /// The accessors return the storage itself by ref, so one lambda can serve for getting and
    /// setting. That takes a field; an auto-property would not compile here.
    /// </summary>
    static readonly RecordFormat<FrameSchemeInfo> Frame = new RecordFormat<FrameSchemeInfo>()
        .Value("Id", r => ref r.Id)
        .Value("PosX", r => ref r.PosX)
        .Value("PosY", r => ref r.PosY);

    /// <summary>
    /// The size stands once for all frames, and a frame has only its position. DropEmptyFrames
    /// removes a frame that holds no tile.
    /// </summary>
    static readonly RecordFormat<FrameScheme> Frames = new RecordFormat<FrameScheme>()
        .Value("SizeX", r => ref r.SizeX)
        .Value("SizeY", r => ref r.SizeY)
        .List("Frames", r => r.Frames, Frame);

    static readonly RecordFormat<FrameBorderScheme> FrameBorder = new RecordFormat<FrameBorderScheme>()
        .Value("Top", r => ref r.Top)
        .Value("Right", r => ref r.Right)
        .Value("Bottom", r => ref r.Bottom)
        .Value("Left", r => ref r.Left);

    /// <summary>
    /// ConvertField accepts sizes between 0 and 10, both excluded. One bad side is enough to reset
    /// both: 1 by 10 becomes 1 by 1.
    /// </summary>
    static readonly RecordFormat<TileMapInfoScheme> TileMap = new RecordFormat<TileMapInfoScheme>()
        .Value("ZeroX", r => ref r.ZeroX)
        .Value("ZeroY", r => ref r.ZeroY)
        .Value("SizeX", r => ref r.SizeX)
        .Value("SizeY", r => ref r.SizeY);

    static readonly RecordFormat<LevelGoalScheme> Goal = new RecordFormat<LevelGoalScheme>()
        .Value("ItemType", r => ref r.ItemType)
        .Value("Count", r => ref r.Count);

    /// <summary>
    /// For a kind that emitters drop, LevelSupply sums Total over the rows with MaxOnField above 0
    /// and takes off what stands already: Total 10 with 3 standing leaves 7.
    /// </summary>
    static readonly RecordFormat<DropLimitScheme> DropLimit = new RecordFormat<DropLimitScheme>()
        .Value("MaxOnField", r => ref r.MaxOnField)
        .Value("Total", r => ref r.Total)
        .Value("ItemType", r => ref r.ItemType)
        .Value("FieldId", r => ref r.FieldId)
        .Value("PerUpdateLimit", r => ref r.PerUpdateLimit);

    /// <summary>
    /// LevelReader refuses a tile with gravity (0, 0) or with a coordinate more than 200 from zero:
    /// -200 passes, -201 does not.
    /// </summary>
    static readonly RecordFormat<TileInfoScheme> Tile = new RecordFormat<TileInfoScheme>()
        .Value("Pos2IntX", r => ref r.Pos2IntX)
        .Value("Pos2IntY", r => ref r.Pos2IntY)
        .Value("GravX", r => ref r.GravX)
        .Value("GravY", r => ref r.GravY)
        .Value("Booster", r => ref r.Booster);

    /// <summary>
    /// Serves the common emitters as well as an emitter's own rows. RandomColorGenerator uses
    /// Amount of the common rows as a weight and skips those of 0 or less.
    /// </summary>
    static readonly RecordFormat<EmitterItemScheme> EmitterItem = new RecordFormat<EmitterItemScheme>()
        .Value("ItemType", r => ref r.ItemType)
        .Value("Amount", r => ref r.Amount)
        .Value("Layer", r => ref r.Layer);

    /// <summary>
    /// With no EmitterItems of its own, an emitter counts in LevelSupply as dropping the
    /// LevelCommonEmitters.
    /// </summary>
    static readonly RecordFormat<EmitterScheme> Emitter = new RecordFormat<EmitterScheme>()
        .List("EmitterItems", r => r.EmitterItems, EmitterItem)
        .Value("PosX", r => ref r.PosX)
        .Value("PosY", r => ref r.PosY)
        .Value("GravX", r => ref r.GravX)
        .Value("GravY", r => ref r.GravY);

    /// <summary>
    /// Shared by four lists, so a change here reaches them all. Layer depends on the kind: on a
    /// RandomColorItem, 2 picks the second shuffled colour if there is one; on a Bush, 2 counts as
    /// 3 towards a goal.
    /// </summary>
    static readonly RecordFormat<FieldComponentScheme> FieldComponent = new RecordFormat<FieldComponentScheme>()
        .Value("ItemType", r => ref r.ItemType)
        .Value("PosX", r => ref r.PosX)
        .Value("PosY", r => ref r.PosY)
        .Value("Layer", r => ref r.Layer);

    static readonly RecordFormat<VaseTargetScheme> VaseTarget = new RecordFormat<VaseTargetScheme>()
        .Value("PosX", r => ref r.PosX)
        .Value("PosY", r => ref r.PosY)
        .Value("GravX", r => ref r.GravX)
        .Value("GravY", r => ref r.GravY);

    static readonly RecordFormat<TeleportInfoScheme> Teleport = new RecordFormat<TeleportInfoScheme>()
        .Value("InX", r => ref r.InX)
        .Value("InY", r => ref r.InY)
        .Value("GravInX", r => ref r.GravInX)
        .Value("GravInY", r => ref r.GravInY)
        .Value("OutX", r => ref r.OutX)
        .Value("OutY", r => ref r.OutY)
        .Value("GravOutX", r => ref r.GravOutX)
        .Value("GravOutY", r => ref r.GravOutY)
        .Value("Id", r => ref r.Id);

    /// <summary>
    /// RandomColorGenerator lets a vertical wall part its cell from the left neighbour, and any
    /// other wall from the lower one.
    /// </summary>
    static readonly RecordFormat<WallInfoScheme> Wall = new RecordFormat<WallInfoScheme>()
        .Value("Layer", r => ref r.Layer)
        .Value("IsVertical", r => ref r.IsVertical)
        .Value("PosIntX", r => ref r.PosIntX)
        .Value("PosIntY", r => ref r.PosIntY)
        .Value("EndIntX", r => ref r.EndIntX)
        .Value("EndIntY", r => ref r.EndIntY);

    /// <summary>
    /// LevelSupply judges a goal by AmountMin: a gift of 1 to 3 counts as 1.
    /// </summary>
    static readonly RecordFormat<GiftBoxDropScheme> GiftBoxDrop = new RecordFormat<GiftBoxDropScheme>()
        .Value("ItemType", r => ref r.ItemType)
        .Value("AmountMin", r => ref r.AmountMin)
        .Value("AmountMax", r => ref r.AmountMax);

    static readonly RecordFormat<GiftBoxScheme> GiftBox = new RecordFormat<GiftBoxScheme>()
        .Value("ItemType", r => ref r.ItemType)
        // Spelled like this in every level there is.
        .List("GiftBoxIDrop", r => r.GiftBoxDrop, GiftBoxDrop)
        .Value("PosX", r => ref r.PosX)
        .Value("PosY", r => ref r.PosY)
        .Value("Area", r => ref r.Area)
        .Value("Layer", r => ref r.Layer);

    static readonly RecordFormat<AccumBonusItemScheme> AccumBonusItem = new RecordFormat<AccumBonusItemScheme>()
        .Value("bonusType", r => ref r.bonusType)
        .Value("count", r => ref r.count);

    /// <summary>
    /// InitAccumBonus makes no bar when countEnergy is 0 or less, or when no payable item remains.
    /// </summary>
    static readonly RecordFormat<AccumBonusScheme> AccumBonus = new RecordFormat<AccumBonusScheme>()
        .Value("countEnergy", r => ref r.countEnergy)
        .List("AccumBonusItems", r => r.BonusItems, AccumBonusItem);

    /// <summary>
    /// A goal counts the pieces with IsRoot: four pieces with one root make 1.
    /// </summary>
    static readonly RecordFormat<FrescoScheme> Fresco = new RecordFormat<FrescoScheme>()
        .Value("ItemType", r => ref r.ItemType)
        .Value("IsRoot", r => ref r.IsRoot)
        .Value("PosX", r => ref r.PosX)
        .Value("PosY", r => ref r.PosY)
        .Value("Id", r => ref r.Id)
        .Value("Variant", r => ref r.Variant);

    static readonly RecordFormat<FrescoBlockerScheme> FrescoBlocker = new RecordFormat<FrescoBlockerScheme>()
        .Value("ItemType", r => ref r.ItemType)
        .Value("PosX", r => ref r.PosX)
        .Value("PosY", r => ref r.PosY)
        .Value("Id", r => ref r.Id)
        .Value("Layer", r => ref r.Layer);

    /// <summary>
    /// A goal counts the different kinds on a tray, so two parts alike and a third of another kind
    /// make 2.
    /// </summary>
    static readonly RecordFormat<TrayItemScheme> Tray = new RecordFormat<TrayItemScheme>()
        .Kinds("TrayParts", r => r.TrayParts)
        .Value("PosX", r => ref r.PosX)
        .Value("PosY", r => ref r.PosY);

    /// <summary>
    /// Source has no entry here, so LevelReader sets it after reading and DeepClone carries it over
    /// by hand.
    /// </summary>
    public static readonly RecordFormat<LevelXml> Level = new RecordFormat<LevelXml>()
        .Value("LevelMoves", r => ref r.LevelMoves)
        .Record("FrameScheme", r => r.FrameScheme, Frames)
        .Record("FrameBorderScheme", r => r.FrameBorder, FrameBorder)
        .Record("TileMapInfo", r => r.TileMapInfoScheme, TileMap)
        .List("LevelGoals", r => r.LevelGoals, Goal)
        .List("DropLimits", r => r.DropLimits, DropLimit)
        .List("LevelTiles", r => r.LevelTiles, Tile)
        .List("LevelCommonEmitters", r => r.LevelCommonEmitters, EmitterItem)
        .List("LevelEmitters", r => r.LevelEmitters, Emitter)
        .List("LevelFieldEffects", r => r.LevelFieldEffects, FieldComponent)
        .List("LevelFieldItems", r => r.LevelFieldItems, FieldComponent)
        .List("LevelVaseTargets", r => r.LevelVaseTargets, VaseTarget)
        .List("LevelTeleports", r => r.LevelTeleports, Teleport)
        .List("LevelWalls", r => r.LevelWalls, Wall)
        .List("GiftBoxes", r => r.GiftBoxes, GiftBox)
        .Record("AccumulateBonus", r => r.AccumBonus, AccumBonus)
        .List("Fresco", r => r.Fresco, Fresco)
        .List("FrescoBlocker", r => r.FrescoBlocker, FrescoBlocker)
        .List("WheelDropZone", r => r.WheelDropZone, FieldComponent)
        .List("TrayItems", r => r.TrayItems, Tray)
        .List("LevelTutorItems", r => r.LevelTutorItems, FieldComponent);
}
