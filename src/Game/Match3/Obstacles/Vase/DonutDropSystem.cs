/*
 * Supplies the base drop system with vases, made by the board's factory at the field item level.
 */
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

public sealed class DonutDropSystem() : SpecialDropSystem<DonutItemComponent, DonutSpawnMark>(VisualTags.Vase, lastDecides: true)
{
    protected override Entity CreateItem(Cell cell) => Board.Factory.ConvertVaseItem(VisualTags.Vase, cell, FieldHierarchy.FieldItem);
}
