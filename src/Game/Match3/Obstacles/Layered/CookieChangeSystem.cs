/*
 * Ends the pause after a lost layer for CookieItemComponent entities.
 */
namespace Cloudlift.Game.Match3;

public sealed class CookieChangeSystem : BaseItemChangeSystem<CookieItemComponent>;
