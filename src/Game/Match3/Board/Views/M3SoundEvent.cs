namespace Cloudlift.Game.Match3;

/// What can be heard on a board. The numbers are kept in sound presets.
public enum M3SoundEvent
{
    None = -1,

    BoomerangLoop = 100, BoomerangStart,

    CollectBomb = 200, CollectBoomerang, CollectBox, CollectColor,
    /// All targets of a colour bomb at once.
    CollectRainbow,
    CollectRocket, CollectRope, CollectSand, CollectLyre, CollectCupid, CollectBush, CollectCookie, CollectMist, CollectWall,
    CollectIce, CollectPlate,
    /// What a piece is made of, beside the note that all pieces share.
    CollectRed, CollectGreen, CollectBlue, CollectYellow, CollectCyan, CollectViolet,
    TurnWheel,
    /// Also a picture in the ground.
    CollectPearl,
    CollectVase,

    ComboBombBomb = 300, ComboBombRocket, ComboRainbow,

    RainbowLoop = 400, RainbowShot, RainbowStart, RainbowItem,

    SpawnBonus = 500, MoveEnd, OpenGiftBox, CreateCarpet, IngameBooster,

    Swipe = 600, SwipeFigure, SwipeNegative,

    Victory = 700,
}
