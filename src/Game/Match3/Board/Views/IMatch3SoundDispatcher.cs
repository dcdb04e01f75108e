using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// What can be heard on the board. The sounds themselves are bound in the board's sound preset.
public enum M3SoundEvent
{
    None = -1,
    BoomerangLoop = 100,
    BoomerangStart = 101,
    CollectBomb = 200,
    CollectBoomerang = 201,
    CollectBox = 202,
    CollectColor = 203,
    CollectRainbow = 204,
    CollectRocket = 205,
    CollectRope = 206,
    CollectSand = 207,
    CollectLyre = 208,
    CollectCupid = 209,
    CollectBush = 210,
    CollectCookie = 211,
    CollectMist = 212,
    CollectWall = 213,
    ComboBombBomb = 300,
    ComboBombRocket = 301,
    ComboRainbow = 302,
    RainbowLoop = 400,
    RainbowShot = 401,
    RainbowStart = 402,
    RainbowItem = 403,
    SpawnBonus = 500,
    MoveEnd = 501,
    OpenGiftBox = 502,
    CreateCarpet = 503,
    IngameBooster = 504,
    Swipe = 600,
    SwipeFigure = 601,
    SwipeNegative = 602,
    Victory = 700,
}

/// Plays the board's sounds.
public interface IMatch3SoundDispatcher
{
    /// Once.
    void Invoke(M3SoundEvent soundEvent) { }
    /// A loop that belongs to the entity.
    void Set(Entity e, M3SoundEvent soundEvent) { }
    /// Stops the entity's latest loop of this sound.
    void Clear(Entity e, M3SoundEvent soundEvent) { }
}
