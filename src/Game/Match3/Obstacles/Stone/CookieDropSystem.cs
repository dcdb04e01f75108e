/*
 * Supplies the base drop system with stones, made by the board's factory at the cookie stack
 * level.
 */
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

public sealed class CookieDropSystem() : SpecialDropSystem<CookieItemComponent, CookieSpawnMark>(VisualTags.Stone, lastDecides: false)
{
    protected override Entity CreateItem(Cell cell) => Board.Factory.ConvertStoneItem(VisualTags.Stone, cell, FieldHierarchy.Cookie, 0);
}
