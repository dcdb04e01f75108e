namespace Cloudlift.Game.Match3;

// The records of a level document. Cells count to the right and upwards; a gravity pair is the
// direction in which things fall, so (0, -1) is straight down. "Layer" 0 means one layer.

/// Boards larger than the screen are played frame by frame, in list order.
public sealed class FrameScheme : LevelRecord
{
    public int SizeX, SizeY;
    public List<FrameSchemeInfo> Frames = [];

    public bool Holds(FrameSchemeInfo frame, Cell cell) =>
        cell.X >= frame.PosX && cell.X < frame.PosX + SizeX && cell.Y >= frame.PosY && cell.Y < frame.PosY + SizeY;
}

public sealed class FrameSchemeInfo : LevelRecord
{
    public int Id, PosX, PosY;
}

/// Which outer borders of the field's background are drawn.
public sealed class FrameBorderScheme : LevelRecord
{
    public bool Top = true, Right = true, Bottom = true, Left = true;
}

/// The world position of the lower left corner of cell (0, 0), and the size of a cell.
public sealed class TileMapInfoScheme : LevelRecord
{
    public float ZeroX, ZeroY, SizeX, SizeY;
}

public sealed class LevelGoalScheme : LevelRecord
{
    public VisualTags ItemType;
    public int Count;
}

/// How many of a kind the emitters may drop: at once on the board, and in all.
public sealed class DropLimitScheme : LevelRecord
{
    public int MaxOnField, Total;
    public VisualTags ItemType;
    public int FieldId, PerUpdateLimit;
}

/// One playable place.
public sealed class TileInfoScheme : LevelRecord
{
    public int Pos2IntX, Pos2IntY;
    public int GravX, GravY = -1;

    /// A number of BoosterSpawnFlags: whether bought boosters may appear here.
    public int Booster;
}

/// One row of a drop table: a kind and its weight among the others.
public sealed class EmitterItemScheme : LevelRecord
{
    public VisualTags ItemType;
    public int Amount, Layer;
}

/// A cell, beside the field, from which new items fall in.
public sealed class EmitterScheme : LevelRecord
{
    public List<EmitterItemScheme> EmitterItems = [];
    public int PosX, PosY;
    public int GravX, GravY = -1;
}

/// A kind on a cell.
public sealed class FieldComponentScheme : LevelRecord
{
    public VisualTags ItemType;
    public int PosX, PosY, Layer;
}

/// Where vases leave the board.
public sealed class VaseTargetScheme : LevelRecord
{
    public int PosX, PosY;
    public int GravX, GravY = -1;
}

public sealed class TeleportInfoScheme : LevelRecord
{
    public int InX, InY, GravInX, GravInY = -1;
    public int OutX, OutY, GravOutX, GravOutY = -1;
    public int Id;
}

/// A wall on the left edge (vertical) or the lower edge (horizontal) of its start cell.
public sealed class WallInfoScheme : LevelRecord
{
    public int Layer;
    public bool IsVertical;
    public int PosIntX, PosIntY, EndIntX, EndIntY;
}

public sealed class GiftBoxScheme : LevelRecord
{
    public VisualTags ItemType = VisualTags.GiftBox;
    public List<GiftBoxDropScheme> GiftBoxDrop = [];
    public int PosX, PosY;

    /// How far from the box its gifts may land.
    public int Area;
    public int Layer;
}

public sealed class GiftBoxDropScheme : LevelRecord
{
    public VisualTags ItemType;
    public int AmountMin, AmountMax;
}

/// The bar that exploding bombs fill, and what a full bar gives.
public sealed class AccumBonusScheme : LevelRecord
{
    const int DefaultCountEnergy = 24;

    public int countEnergy = DefaultCountEnergy;
    public List<AccumBonusItemScheme> BonusItems = [];

    public void Clear(bool withoutDefault)
    {
        BonusItems.Clear();
        if (!withoutDefault)
            BonusItems.Add(new AccumBonusItemScheme { bonusType = VisualTags.Rainbow, count = 1 });
        countEnergy = DefaultCountEnergy;
    }
}

public sealed class AccumBonusItemScheme : LevelRecord
{
    public VisualTags bonusType;
    public int count;
}

/// One piece of a picture under blockers. Only its root piece becomes an item.
public sealed class FrescoScheme : LevelRecord
{
    public VisualTags ItemType = VisualTags.Fresco;
    public bool IsRoot;
    public int PosX, PosY, Id;

    /// Which picture the piece shows.
    public int Variant;
}

/// A blocker over a fresco; one with an id above 0 covers a piece that counts.
public sealed class FrescoBlockerScheme : LevelRecord
{
    public VisualTags ItemType = VisualTags.FrescoBlocker;
    public int PosX, PosY, Id, Layer;
}

/// A tray on 2 x 2 cells, with the colours of its berries.
public sealed class TrayItemScheme : LevelRecord
{
    public List<VisualTags> TrayParts = [];
    public int PosX, PosY;
}
